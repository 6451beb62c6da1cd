using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of a wind turbine.</summary>
public sealed class WindTurbineObject : ObjectTemplate
{
    public SceneObject VisualObject { get; set; } = null!;

    public Transform AreaColliderTransform { get; set; } = null!;

    /// <summary>Where the wind blows.</summary>
    public Collider AreaCollider { get; set; } = null!;

    public Collider EditorCollider { get; set; } = null!;

    public ParticleSystem WindParticleSystem { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    /// <summary>Holds all that turns with the wind, which blows along its z.</summary>
    public SceneObject Tilt { get; set; } = null!;

    internal WindTurbine? Owner { get; set; }

    protected override void FixedUpdate() => Owner?.Blow();
}
