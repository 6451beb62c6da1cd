using Pavuro.Client.GameModes;
using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>
/// Something that the player at this machine reaches or takes: he walks into it, or presses the button if it has a price or is only for
/// some. What it takes is listed by its kind.
/// </summary>
public abstract class QBReachable : QBGamePointRewardLogicObject
{
    readonly ReachableObject parts;
    UseInteractor? useInteractor;

    protected QBReachable(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        parts = (ReachableObject)Component!;
        parts.TriggerBoxEvents.TriggerEnter += OnEnter;
    }

    protected virtual float CullingRadius => 2;

    /// <summary>What it takes is shown so high over its feet.</summary>
    protected virtual float LabelHeight => 2.5f;

    /// <summary>It isn't taken already.</summary>
    public virtual bool IsReachable => true;

    public override void Initialize()
    {
        if (parts.UseInteractionRotator.OrNone() is { } root)
        {
            useInteractor = new(this, root, parts.TriggerBoxEvents, Take, LabelHeight) { CheckCanUse = _ => IsReachable };
            useInteractor.Requirements.AddRange(CreateRequirements(root));
        }
        base.Initialize();
        useInteractor?.UpdateData();
        SetupCulling(parts.VisualObject, CullingRadius);
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        useInteractor?.UpdateData();
    }

    public override void Destroy()
    {
        parts.TriggerBoxEvents.OrNone()?.TriggerEnter -= OnEnter;
        useInteractor?.Destroy();
        base.Destroy();
    }

    protected virtual IEnumerable<UseRequirement> CreateRequirements(SceneObject root) => [];

    /// <param name="instigator">The world object with which the player is there.</param>
    /// <returns>False when nothing came of it.</returns>
    protected abstract bool Reach(int instigator);

    void OnEnter(int instigator)
    {
        if (IsReachable && useInteractor?.NeedsButton != true)
            Take(instigator);
    }

    bool Take(int instigator)
    {
        if (!Reach(instigator))
            return false;
        parts.AudioSource.Play();
        return true;
    }
}

/// <summary>The parts of a thing that can be reached.</summary>
public abstract class ReachableObject : ObjectTemplate
{
    /// <summary>Sleeps while it is out of sight.</summary>
    public required SceneObject VisualObject { get; set; }

    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    /// <summary>Heard when it is reached.</summary>
    public required AudioSource AudioSource { get; set; }

    /// <summary>What the player must have is shown here; none for a thing that anybody can take.</summary>
    public SceneObject? UseInteractionRotator { get; set; }
}
