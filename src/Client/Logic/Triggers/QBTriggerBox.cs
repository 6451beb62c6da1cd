/*
 * Reports visitors of a volume to the server and shows on the outgoing links whether it is
 * occupied. The volume's events only send requests with this object's Id. The links change later,
 * when Enter or Exit is called.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>
/// Outputs a signal while it is occupied. An old kind that no longer affects logic: the signal is only visible on its links.
/// </summary>
[Kind(WorldObjectType.TriggerBox)]
public sealed class QBTriggerBox : QBLogicObject, ITriggerBoxEventsHandler
{
    const float Size = 2;

    readonly TriggerBoxEvents triggerBoxEvents;

    public QBTriggerBox(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        triggerBoxEvents = ((QBTriggerBoxObject)Component!).TriggerBoxEvents;
        // Destroy removes these two handlers again; one added here needs its removal there.
        triggerBoxEvents.TriggerEnter += TellEnter;
        triggerBoxEvents.TriggerExit += TellExit;
    }

    public override Vector3 OutputConnectorOffset => new(Size, 0, 0);

    protected override Vector3 GridSize => new(Size);

    public override void Destroy()
    {
        triggerBoxEvents.TriggerEnter -= TellEnter;
        triggerBoxEvents.TriggerExit -= TellExit;
        base.Destroy();
    }

    /// <summary>
    /// The visitor's number isn't used: the links light up the same way for everyone.
    /// </summary>
    public void Enter(int instigatorActorNr) => SetLinks(true);

    public void Exit() => SetLinks(false);

    void TellEnter(int instigator) => QBGameControllerBase.OperationRequests.TriggerBoxEnter(Id, instigator);

    void TellExit(int instigator) => QBGameControllerBase.OperationRequests.TriggerBoxExit(Id, instigator);

    void SetLinks(bool isSet)
    {
        foreach (var link in OutputLinkRefs)
            link.IsSet = isSet;
    }
}
