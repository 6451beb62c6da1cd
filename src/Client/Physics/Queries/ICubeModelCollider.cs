namespace Pavuro.Client.Physics;

/// <summary>A cube model that is solid: rays, sweeps and bodies meet its cubes as they are cut.</summary>
public interface ICubeModelCollider : ICubeModelObject
{
    InteractionFlags InteractionFlags { get; }
}
