namespace Pavuro.Cubes;

/// <summary>A cube model that is solid: rays, sweeps and bodies meet its cubes as they are cut.</summary>
public interface ICubeModelCollider : ICubeModelObject
{
    /// <summary>False for previews and the like, which are no part of the world.</summary>
    bool IsInWorld { get; }

    InteractionFlags InteractionFlags { get; }
}
