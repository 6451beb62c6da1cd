using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Logic;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>
/// An object that the local player reaches or takes: by walking into it, or with the use button if it has a price or requirements. Each
/// kind defines its requirements.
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

    /// <summary>Height of the requirement labels.</summary>
    protected virtual float LabelHeight => 2.5f;

    /// <summary>Whether it can still be reached or taken.</summary>
    public virtual bool IsReachable => true;

    public override void Initialize()
    {
        if (parts.UseInteractionRotator.OrNull() is { } root)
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
        parts.TriggerBoxEvents.OrNull()?.TriggerEnter -= OnEnter;
        useInteractor?.Destroy();
        base.Destroy();
    }

    protected virtual IEnumerable<UseRequirement> CreateRequirements(SceneObject root) => [];

    /// <param name="instigator">The world object of the local player that touches it.</param>
    /// <returns>False if it had no effect.</returns>
    protected abstract bool Reach(int instigator);

    /// <summary>
    /// Whether it is the local player's avatar or vehicle. Abandoned vehicles continue to move without the player, and the server rejects
    /// everything that an avatar reaches after the player has requested another class.
    /// </summary>
    internal static bool HasPlayer(int id)
    {
        var avatar = QBGameControllerBase.WOCM.GetWorldObjectClient(QBGameControllerBase.LocalPlayer.WoId);
        return avatar is not (null or QBAvatarLocal { IsSuspended: true }) && (id == avatar.Id || id == avatar.GroupId);
    }

    void OnEnter(int instigator)
    {
        if (IsReachable && useInteractor?.NeedsButton != true && HasPlayer(instigator))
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

public abstract class ReachableObject : ObjectTemplate
{
    /// <summary>Deactivated while it is out of view.</summary>
    public required SceneObject VisualObject { get; set; }

    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    /// <summary>Played when the object is reached.</summary>
    public required AudioSource AudioSource { get; set; }

    /// <summary>Shows the requirements; null for an object without any.</summary>
    public SceneObject? UseInteractionRotator { get; set; }
}
