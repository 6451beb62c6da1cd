/*
 * Pushes bodies along the turbine's wind axis while its input is on. Trigger events keep a list of
 * the bodies inside the wind area, and the template object's FixedUpdate calls Blow, which gives
 * each of them an impulse. SetData turns the size and pitch settings into strength, tilt, area and
 * particle lifetime, both on construction and after each data update. SetPlayed switches between
 * the editor collider and the wind area.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Pushes players in front of it away, unless logic switches it off. Every client only moves its own player.</summary>
[Kind(WorldObjectType.WindTurbine)]
public sealed class WindTurbine : QBLogicObject
{
    const float CullingRadius = 4, MaxWindStrength = 280, MaxWindAreaSize = 20;

    /// <summary>Distance in meters between the turbine and the wind area.</summary>
    const float Gap = 0.5f;

    /// <summary>
    /// Bodies inside the wind area, by world object id. They stay listed while the input is off, so
    /// the wind takes hold again without a new enter event.
    /// </summary>
    readonly Dictionary<int, QBRigidBody> affectedBodies = [];
    readonly WindTurbineObject windTurbineObject;
    float windStrength, windAreaSize;

    public WindTurbine(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        windTurbineObject = (WindTurbineObject)Component!;
        windTurbineObject.Owner = this;
        windTurbineObject.TriggerBoxEvents.TriggerEnter += OnEnter;
        windTurbineObject.TriggerBoxEvents.TriggerExit += OnExit;
        SetData();
    }

    public override Vector3 WorldPivot => WorldPosition;

    public override Vector3 InputConnectorOffset => new(-1.55f, 0, 0);

    public override void Initialize()
    {
        base.Initialize();
        SetupCulling(windTurbineObject.VisualObject, CullingRadius);
        OnInputStateChanged();
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        windTurbineObject.WindParticleSystem.Emits = false;
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        SetData();
    }

    public override void OnInputStateChanged() => windTurbineObject.WindParticleSystem.Emits = InputState;

    public override Bounds GetLocalBounds(BoundsContext boundsContext) => new(Vector3.Zero, new(2, 2, 1.5f));

    protected override Vector3 GridSize => new(2);

    public override void Destroy()
    {
        // OnExit removes entries from the dictionary, so the loop runs over a copy of the keys.
        foreach (int id in affectedBodies.Keys.ToArray())
            OnExit(id);
        base.Destroy();
    }

    /// <summary>Call this in every fixed step. The force decreases with the distance.</summary>
    internal void Blow()
    {
        if (!InputState || affectedBodies.Count == 0)
            return;
        var wind = windTurbineObject.Tilt.Transform;
        foreach (var (_, body) in affectedBodies)
        {
            // A body can be gone while its entry remains.
            if (body == null)
                continue;
            // Only the distance along the wind axis counts, not the offset to the side. It is
            // taken from the collider's centre, or from the body's position if it has no collider.
            float distance = wind.ToLocal(body.Get<Collider>() is { } collider ? collider.Bounds.Center : body.Transform.Position).Z;
            // For size 5 the divisor is 100: a body at distance 5 gets 0.75 of the strength, and
            // the share reaches 0 at distance 10. Max keeps the wind from pulling beyond that.
            float share = MathF.Max(0, 1 - distance * distance / (MaxWindAreaSize * windAreaSize));
            body.AddImpulse(wind.Forward * (windStrength * share), suspendImpactDamage: true);
        }
    }

    protected override void SetPlayed(bool isPlayed)
    {
        windTurbineObject.EditorCollider.Enabled = !isPlayed;
        windTurbineObject.AreaCollider.Enabled = isPlayed;
    }

    void OnEnter(int id)
    {
        // Add would throw on a duplicate id, so a body that is already listed is skipped, as is an
        // object without a scene object, rigid body or interactable.
        if (affectedBodies.ContainsKey(id) || QBGameControllerBase.WOCM.GetWorldObjectClient(id)?.SceneObject.OrNull() is not { } scene
            || scene.Get<QBRigidBody>() is not { } body || scene.Get<QBInteractableBase>() is not { } interactable)
            return;
        if (InputState)
            interactable.AddModifier(AvatarModifierPackageType.WindFriction, -1);
        affectedBodies.Add(id, body);
    }

    void OnExit(int id)
    {
        if (affectedBodies.Remove(id, out var body) && body != null)
            body.Get<QBInteractableBase>()?.RemoveModifier(AvatarModifierPackageType.WindFriction, -1);
    }

    /// <summary>A pitch of 0 blows upward, 90 forward.</summary>
    void SetData()
    {
        windAreaSize = GetSetting<float>("windSize");
        // Strength grows in proportion to size: 5 gives 70, 20 gives the full 280.
        windStrength = windAreaSize / MaxWindAreaSize * MaxWindStrength;
        windTurbineObject.Tilt.Transform.LocalAngles = new(GetSetting<float>("windPitch") - 90, 0, 0);
        var area = windTurbineObject.AreaColliderTransform;
        area.LocalScale = area.LocalScale with { Z = windAreaSize };
        // The position is the centre of the area, so half the size is added to keep the near end
        // at the gap: size 4 puts the centre at 2.5.
        area.LocalPosition = area.LocalPosition with { Z = windAreaSize / 2 + Gap };
        windTurbineObject.WindParticleSystem.LifetimeFactor = windAreaSize / MaxWindAreaSize;
    }
}

public sealed class WindTurbineObject : ObjectTemplate
{
    public required SceneObject VisualObject { get; set; }

    public required Transform AreaColliderTransform { get; set; }

    /// <summary>The area with wind.</summary>
    public required Collider AreaCollider { get; set; }

    public required Collider EditorCollider { get; set; }

    public required ParticleSystem WindParticleSystem { get; set; }

    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    /// <summary>Contains everything that tilts with the wind direction, which is its z-axis.</summary>
    public required SceneObject Tilt { get; set; }

    /// <summary>
    /// Set by the turbine's constructor. Until then FixedUpdate does nothing.
    /// </summary>
    internal WindTurbine? Owner { get; set; }

    protected override void FixedUpdate() => Owner?.Blow();
}
