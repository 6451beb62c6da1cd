/*
 * Lets a player throw a lever and shows the expected result before the server answers. The
 * UseInteractor gets the requirements and calls Use, which moves the handle, marks a request as
 * pending and asks for the opposite state. OnIsFiringChanged ends the wait and sets the handle to
 * the reported state, and OnUseRejected returns a cost.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>A lever that players can use. The handle moves immediately; the signal changes when the server confirms it.</summary>
[Kind(WorldObjectType.UseLever)]
public sealed class UseLever : PlayerInputObject
{
    const float CullingRadius = 2;

    readonly UseLeverObject useLeverObject;
    readonly UseInteractor useInteractor;
    /// <summary>
    /// True from Use until the next OnIsFiringChanged. The interactor reads it through IsBusy.
    /// </summary>
    bool requestSend;

    /// <summary>How often the local player has paid. Several uses can be rejected, one after the other.</summary>
    int paidUses;

    public UseLever(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        useLeverObject = (UseLeverObject)Component!;
        var root = useLeverObject.UseInteractionRotator;
        useInteractor = new(this, root, useLeverObject.TriggerBoxEvents, Use)
        {
            IsBusy = () => requestSend,
            Requirements =
            {
                new GameCoinLogic { Root = root, Offset = new(0.5f, 1, 0), HasUseWhenFree = true },
                new LevelBasedUseRequirement { Root = root, HasUseWhenFree = true },
                new StarRequirement { Root = root, HasUseWhenFree = true },
                new GameRankRequirement(this) { Root = root, HasUseWhenFree = true },
            },
        };
    }

    public override Vector3 OutputConnectorOffset => new(1.2f, 0, 0);

    public override void Initialize()
    {
        base.Initialize();
        useInteractor.UpdateData();
        SetupCulling(useLeverObject.VisualRoot, CullingRadius);
        // Gives the handle its current state. The first value that a SlidingPart gets makes no
        // sound.
        OnIsFiringChanged(IsFiring);
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        useInteractor.UpdateData();
    }

    public override void Destroy()
    {
        useInteractor.Destroy();
        base.Destroy();
    }

    protected override Vector3 GridSize => new(2);

    public override void OnIsFiringChanged(bool isFiring)
    {
        requestSend = false;
        // If the server has kept the old state, this moves the handle back from where Use put it.
        useLeverObject.PlateButton.IsDown = isFiring;
    }

    internal override void OnUseRejected()
    {
        // Without a paid use there is nothing to return. Otherwise each rejection returns one
        // cost: after two uses, a third rejection has no effect.
        if (paidUses == 0)
            return;
        paidUses--;
        useInteractor.ReturnUseCost();
    }

    protected override void SetPlayed(bool isPlayed)
    {
        // The two colliders take turns: the edit collider is on out of play, the use volume in
        // play.
        useLeverObject.EditCollider.Enabled = !isPlayed;
        useLeverObject.TriggerBoxEvents.Collider.Enabled = isPlayed;
    }

    bool Use(int user)
    {
        requestSend = true;
        paidUses++;
        // IsFiring still has the old state here, so its opposite is what the player wants: a
        // firing lever goes up and requests false.
        useLeverObject.PlateButton.IsDown = !IsFiring;
        QBGameControllerBase.OperationRequests.LogicActivateRequest(Id, !IsFiring, user);
        return true;
    }
}

public sealed class UseLeverObject : ObjectTemplate
{
    public required Collider EditCollider { get; set; }

    /// <summary>Players in this volume can use the lever.</summary>
    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    /// <summary>The handle.</summary>
    public required SlidingPart PlateButton { get; set; }

    public required SceneObject VisualRoot { get; set; }

    public required SceneObject UseInteractionRotator { get; set; }
}
