namespace Pavuro.Cubes;

/// <summary>A solid cube model. Rays, sweeps and bodies collide with the exact shape of its cubes.</summary>
public interface ICubeModelCollider : ICubeModelObject
{
    /// <summary>False for previews and similar models that aren't part of the world.</summary>
    bool IsInWorld { get; }

    InteractionFlags InteractionFlags { get; }
}
