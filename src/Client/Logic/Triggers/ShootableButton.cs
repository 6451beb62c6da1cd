using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Outputs a signal for some time after a hit, and can't be hit again until then.</summary>
[Kind(WorldObjectType.ShootableButton)]
public sealed class ShootableButton : PlayerInputObject
{
    const float CullingRadius = 2;

    readonly ShootableButtonObject buttonObject;
    bool isPlayed, wasDown;

    /// <summary>The button was hit, but the server hasn't confirmed it yet.</summary>
    bool isHit;

    public ShootableButton(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        buttonObject = (ShootableButtonObject)Component!;
        PlayInteractionType = PlayInteractionType.HandlesHits;
        Collider = buttonObject.TargetCollider3D;
    }

    public override Vector3 OutputConnectorOffset => new(1.6f, 0, 0);

    public override void Initialize()
    {
        base.Initialize();
        SceneObject.Add(new LogicInteractable()).OnDamageEvent += Activate;
        SceneObject.Add(new ClientSideLogicInteractionHandler());
        SetupCulling(buttonObject.VisualRoot, CullingRadius);
        UpdateLook();
    }

    public override void OnIsFiringChanged(bool isFiring)
    {
        isHit = false;
        UpdateLook();
    }

    protected override Vector3 GridSize => new(1.5f);

    protected override void SetPlayed(bool isPlayed)
    {
        this.isPlayed = isPlayed;
        buttonObject.EditCollider.Enabled = !isPlayed;
        UpdateLook();
    }

    void Activate()
    {
        // Another player may have hit it at the same time.
        if (IsFiring)
            return;
        isHit = true;
        UpdateLook();
        QBGameControllerBase.OperationRequests.LogicActivateRequest(Id, activate: true);
    }

    void UpdateLook()
    {
        bool isDown = isHit || IsFiring;
        if (isDown && !wasDown && IsNews)
            buttonObject.AudioSource.Play();
        wasDown = isDown;
        buttonObject.TargetCollider3D.Enabled = isPlayed && !isDown;
        if (isDown)
            buttonObject.GreyOutObject.GreyOut();
        else
            buttonObject.GreyOutObject.GreyIn();
    }
}

public sealed class ShootableButtonObject : ObjectTemplate
{
    public required Collider EditCollider { get; set; }

    public required GreyOutObjectScript GreyOutObject { get; set; }

    public required Collider TargetCollider3D { get; set; }

    public required SceneObject VisualRoot { get; set; }

    /// <summary>Played at a hit.</summary>
    public required AudioSource AudioSource { get; set; }
}

/// <summary>Sends the local player's hits on a logic object to all clients. Local damage, such as fire, has no effect.</summary>
public sealed class ClientSideLogicInteractionHandler : InteractionDataHandlerBase
{
    public override QBTeam Team => QBTeam.Server;

    public override bool CanHandle(InteractionPackageType type, bool local) => !local;

    public override bool HandleInteraction(InteractionData data, bool local)
    {
        if (!CanHandle(data.InteractionType, local))
            return false;
        WorldObjectParent!.SendInteraction(data);
        return true;
    }
}
