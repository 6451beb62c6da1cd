namespace Pavuro.Foundation;

/// <summary>
/// The frame loop for objects of the client that aren't components. It calls its subscribers phase by phase, in order of priority, while
/// their condition is met. The game controller drives it.
/// </summary>
public static class UpdateController
{
    static Phases Present => SessionState.Get<Phases>();

    /// <summary>An object that subscribes twice is called twice. This also applies to the other phases.</summary>
    public static void AddUpdateObject(IUpdatecontrollerSubscriberUpdate subscriber,
        UpdatePriority priority = UpdatePriority.UPDATEBUCKET_STANDARD, UpdateCondition condition = UpdateCondition.ALLWAYS) =>
        Present.Updates.Add(subscriber, priority, condition);

    public static void AddFixedUpdateObject(IUpdatecontrollerSubscriberFixedUpdate subscriber,
        UpdatePriority priority = UpdatePriority.UPDATEBUCKET_STANDARD, UpdateCondition condition = UpdateCondition.ALLWAYS) =>
        Present.FixedUpdates.Add(subscriber, priority, condition);

    public static void AddLateUpdateObject(IUpdatecontrollerSubscriberLateUpdate subscriber,
        UpdatePriority priority = UpdatePriority.UPDATEBUCKET_STANDARD, UpdateCondition condition = UpdateCondition.ALLWAYS) =>
        Present.LateUpdates.Add(subscriber, priority, condition);

    /// <summary>Ends all of the object's subscriptions to this phase, but not those to other phases.</summary>
    public static void RemoveUpdateObject(IUpdatecontrollerSubscriberUpdate subscriber) => Present.Updates.Remove(subscriber);

    public static void RemoveFixedUpdateObject(IUpdatecontrollerSubscriberFixedUpdate subscriber) =>
        Present.FixedUpdates.Remove(subscriber);

    public static void RemoveLateUpdateObject(IUpdatecontrollerSubscriberLateUpdate subscriber) => Present.LateUpdates.Remove(subscriber);

    public static void Update() => Present.Updates.Run(GetPresentState());

    public static void FixedUpdate() => Present.FixedUpdates.Run(GetPresentState());

    public static void LateUpdate() => Present.LateUpdates.Run(GetPresentState());

    /// <summary>Until the player has joined the world, only <see cref="UpdateCondition.ALLWAYS"/> is set.</summary>
    public static UpdateCondition GetPresentState() => !SessionState.IsInWorld ? UpdateCondition.ALLWAYS : SessionState.GameMode switch
    {
        QBGameMode.Play => UpdateCondition.ALLWAYS | UpdateCondition.INGAME,
        QBGameMode.Edit when SessionState.IsPlaying => UpdateCondition.ALLWAYS | UpdateCondition.EDITOR | UpdateCondition.EDITOR_PLAYMODE,
        QBGameMode.Edit => UpdateCondition.ALLWAYS | UpdateCondition.EDITOR,
        _ => UpdateCondition.ALLWAYS,
    };

    sealed class Phases
    {
        public readonly UpdatePhase<IUpdatecontrollerSubscriberUpdate> Updates =
            new(nameof(IUpdatecontrollerSubscriberUpdate.UpdateControllerUpdate), static subscriber => subscriber.UpdateControllerUpdate());

        public readonly UpdatePhase<IUpdatecontrollerSubscriberFixedUpdate> FixedUpdates =
            new(nameof(IUpdatecontrollerSubscriberFixedUpdate.UpdateControllerFixedUpdate),
                static subscriber => subscriber.UpdateControllerFixedUpdate());

        public readonly UpdatePhase<IUpdatecontrollerSubscriberLateUpdate> LateUpdates =
            new(nameof(IUpdatecontrollerSubscriberLateUpdate.UpdateControllerLateUpdate),
                static subscriber => subscriber.UpdateControllerLateUpdate());
    }
}

/// <summary>An object that can subscribe to <see cref="UpdateController"/>. The derived interfaces determine the phase.</summary>
public interface IUpdatecontrollerSubscriberBase;

public interface IUpdatecontrollerSubscriberUpdate : IUpdatecontrollerSubscriberBase
{
    /// <summary>Called once per frame.</summary>
    void UpdateControllerUpdate();
}

public interface IUpdatecontrollerSubscriberLateUpdate : IUpdatecontrollerSubscriberBase
{
    /// <summary>Called once per frame, after everything has moved.</summary>
    void UpdateControllerLateUpdate();
}

public interface IUpdatecontrollerSubscriberFixedUpdate : IUpdatecontrollerSubscriberBase
{
    /// <summary>Called once per fixed time step.</summary>
    void UpdateControllerFixedUpdate();
}

/// <summary>When a subscriber is called. If several conditions are combined, any of them is sufficient.</summary>
[Flags]
public enum UpdateCondition
{
    ALLWAYS = 1,

    /// <summary>In the world, in play mode.</summary>
    INGAME = 2,

    /// <summary>In the world, in edit mode.</summary>
    EDITOR = 4,

    /// <summary>While a builder is playtesting the world.</summary>
    EDITOR_PLAYMODE = 8,
}

/// <summary>The order within a phase of the frame.</summary>
public enum UpdatePriority
{
    PRE_UPDATEBUCKET_20 = 0,
    PRE_UPDATEBUCKET_10 = 1,
    UPDATEBUCKET_STANDARD = 2,
    POST_UPDATEBUCKET_10 = 3,
    POST_UPDATEBUCKET_20 = 4,
}
