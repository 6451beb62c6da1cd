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
        triggerBoxEvents.TriggerEnter += SendEnter;
        triggerBoxEvents.TriggerExit += SendExit;
    }

    public override Vector3 OutputConnectorOffset => new(Size, 0, 0);

    protected override Vector3 GridSize => new(Size);

    public override void Destroy()
    {
        triggerBoxEvents.TriggerEnter -= SendEnter;
        triggerBoxEvents.TriggerExit -= SendExit;
        base.Destroy();
    }

    public void Enter(int instigatorActorNr) => SetLinks(true);

    public void Exit() => SetLinks(false);

    void SendEnter(int instigator) => QBGameControllerBase.OperationRequests.TriggerBoxEnter(Id, instigator);

    void SendExit(int instigator) => QBGameControllerBase.OperationRequests.TriggerBoxExit(Id, instigator);

    void SetLinks(bool isSet)
    {
        foreach (var link in OutputLinkRefs)
            link.IsSet = isSet;
    }
}
