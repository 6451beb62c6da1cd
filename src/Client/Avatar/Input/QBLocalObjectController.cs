using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>
/// Reads what the player wants and hands it to what he steers: at the bottom of a stack his avatar, above it the vehicle that he drives.
/// </summary>
[OnlyInSessions("game.Find<QBLocalObjectController>()")]
public sealed class QBLocalObjectController : IUpdatecontrollerSubscriberUpdate, IUpdatecontrollerSubscriberFixedUpdate
{
    readonly QBWorldObjectClientManagerNetwork worldObjects;
    readonly IInputToPlayerMovement movementMap;

    /// <summary>The first place is the avatar's.</summary>
    readonly List<ILocalObject> localControlledStack = [new AvatarLocalObjectPlaceHolder()];

    readonly List<ILocalObject> pass = [];
    InputToInGameAction interactionInput = new();

    public QBLocalObjectController(QBWorldObjectClientManagerNetwork worldObjects)
    {
        this.worldObjects = worldObjects;
        bool hasStick = TemplatePool.Instance.OrNone()?.FindTemplate(typeof(QBAvatarLocal))
            .OrNone()?.Get<AvatarLocal>() is { HasStick: true };
        movementMap = QBGameControllerBase.GameMode == QBGameMode.CharacterEditor ? new InputToPlayerMovementAvatarEdit()
            : hasStick ? new InputToPlayerMovementAndroid() : new InputToPlayerMovement();
        UpdateController.AddUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_10);
        UpdateController.AddFixedUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_10);
    }

    /// <summary>The player waits for a seat: until the answer comes his avatar begins nothing else.</summary>
    public bool IsEnteringVehicle { get; set; }

    /// <summary>What the player steers himself.</summary>
    public QBWorldObjectClient? CurrentWorldObject => worldObjects.GetWorldObjectClient(localControlledStack[^1].Id);

    /// <summary>The avatar, and what lies above it.</summary>
    public IEnumerable<int> SteeredIds => localControlledStack.Select(controlled => controlled.Id);

    public void SetAvatarLocalObject(ILocalObject avatar) => localControlledStack[0] = avatar;

    public void RemoveAvatarLocalObject() => localControlledStack[0] = new AvatarLocalObjectPlaceHolder();

    /// <summary>The player drives this from now on.</summary>
    public void Push(ILocalObject vehicle) => localControlledStack.Add(vehicle);

    /// <summary>He drives it no longer. Null when he is on foot.</summary>
    public ILocalObject? Pop()
    {
        if (localControlledStack is not [_, .., var vehicle])
            return null;
        localControlledStack.RemoveAt(localControlledStack.Count - 1);
        return vehicle;
    }

    void IUpdatecontrollerSubscriberUpdate.UpdateControllerUpdate()
    {
        if (QBGameControllerBase.JoinState != QBJoinState.Playing)
            return;
        movementMap.HandleInputState(fromFrameUpdate: true);
        interactionInput.HandleInputState();
        // Who comes or goes meanwhile counts from the next frame on.
        pass.Clear();
        pass.AddRange(localControlledStack);
        foreach (var controlled in pass)
            interactionInput = controlled.Update(interactionInput) ?? interactionInput;
    }

    void IUpdatecontrollerSubscriberFixedUpdate.UpdateControllerFixedUpdate()
    {
        if (QBGameControllerBase.JoinState != QBJoinState.Playing)
            return;
        movementMap.HandleInputState(fromFrameUpdate: false);
        pass.Clear();
        pass.AddRange(localControlledStack);
        foreach (var controlled in pass)
            controlled.FixedUpdate(movementMap);
    }

    /// <summary>Stands in the avatar's place while there is no active one.</summary>
    sealed class AvatarLocalObjectPlaceHolder : ILocalObject
    {
        public int Id => 0;

        public InputToInGameAction? Update(InputToInGameAction? interactionMap) => interactionMap;

        public IInputToPlayerMovement? FixedUpdate(IInputToPlayerMovement? movementMap) => movementMap;
    }
}
