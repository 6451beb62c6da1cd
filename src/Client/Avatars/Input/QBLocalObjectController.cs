using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>
/// Reads the player's input and passes it to the controlled objects: a stack with the avatar at the bottom and its vehicles above.
/// </summary>
[OnlyInSessions("game.Find<QBLocalObjectController>()")]
public sealed class QBLocalObjectController : IUpdatecontrollerSubscriberUpdate, IUpdatecontrollerSubscriberFixedUpdate
{
    readonly QBWorldObjectClientManagerNetwork worldObjects;
    readonly IInputToPlayerMovement movementMap;

    /// <summary>The first element is reserved for the avatar.</summary>
    readonly List<ILocalObject> localControlledStack = [new AvatarLocalObjectPlaceHolder()];

    readonly List<ILocalObject> pass = [];
    InputToInGameAction interactionInput = new();

    public QBLocalObjectController(QBWorldObjectClientManagerNetwork worldObjects)
    {
        this.worldObjects = worldObjects;
        bool hasStick = TemplatePool.Instance.OrNull()?.FindTemplate(typeof(QBAvatarLocal))
            .OrNull()?.Get<AvatarLocal>() is { HasStick: true };
        movementMap = QBGameControllerBase.GameMode == QBGameMode.CharacterEditor ? new InputToPlayerMovementAvatarEdit()
            : hasStick ? new InputToPlayerMovementAndroid() : new InputToPlayerMovement();
        UpdateController.AddUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_10);
        UpdateController.AddFixedUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_10);
    }

    /// <summary>Whether the player is waiting for the response to a seat request. The avatar can't start anything else meanwhile.</summary>
    public bool IsEnteringVehicle { get; set; }

    /// <summary>The object that the player controls directly.</summary>
    public QBWorldObjectClient? CurrentWorldObject => worldObjects.GetWorldObjectClient(localControlledStack[^1].Id);

    /// <summary>Ids of the avatar and the objects above it on the stack.</summary>
    public IEnumerable<int> SteeredIds => localControlledStack.Select(controlled => controlled.Id);

    public void SetAvatarLocalObject(ILocalObject avatar) => localControlledStack[0] = avatar;

    public void RemoveAvatarLocalObject() => localControlledStack[0] = new AvatarLocalObjectPlaceHolder();

    /// <summary>Call this when the player starts to control a vehicle.</summary>
    public void Push(ILocalObject vehicle) => localControlledStack.Add(vehicle);

    /// <summary>Removes the current vehicle. Returns null if the player isn't in one.</summary>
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
        // Objects that are added meanwhile count from the next frame on. Those that the player has just left receive no input.
        pass.Clear();
        pass.AddRange(localControlledStack);
        foreach (var controlled in pass)
            interactionInput = controlled.Update(localControlledStack.Contains(controlled) ? interactionInput : null) ?? interactionInput;
    }

    void IUpdatecontrollerSubscriberFixedUpdate.UpdateControllerFixedUpdate()
    {
        if (QBGameControllerBase.JoinState != QBJoinState.Playing)
            return;
        movementMap.HandleInputState(fromFrameUpdate: false);
        pass.Clear();
        pass.AddRange(localControlledStack);
        foreach (var controlled in pass)
            controlled.FixedUpdate(localControlledStack.Contains(controlled) ? movementMap : null);
    }

    /// <summary>Used while there is no active avatar.</summary>
    sealed class AvatarLocalObjectPlaceHolder : ILocalObject
    {
        public int Id => 0;

        public InputToInGameAction? Update(InputToInGameAction? interactionMap) => interactionMap;

        public IInputToPlayerMovement? FixedUpdate(IInputToPlayerMovement? movementMap) => movementMap;
    }
}
