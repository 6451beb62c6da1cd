using Pavuro.Client.Inventory;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Model;

namespace Pavuro.Client.Editor;

/// <summary>
/// The links that can be made or deleted from a thing's connectors without a pointer: those to what is in sight, the nearest first.
/// </summary>
static class LinkChoices
{
    /// <summary>As many as a menu has room for.</summary>
    const int Most = 12;

    static QBWorldObjectClientManagerNetwork Registry => QBGameControllerBase.WOCM;

    internal static bool Has(QBWorldObjectClient wo) => wo.HasOutputConnector || wo.HasObjectConnector;

    internal static IEnumerable<(QBWorldObjectClient Target, string Text, Action Action)> Of(QBWorldObjectClient wo) =>
        Registry.WorldObjects.Values.Where(other => other != wo && EditModeObjectPicker.IsInSight(other))
            .OrderBy(other => Vector3.DistanceSquared(other.WorldPivot, wo.WorldPivot))
            .SelectMany(other => Between(wo, other)).Take(Most);

    static IEnumerable<(QBWorldObjectClient Target, string Text, Action Action)> Between(QBWorldObjectClient from, QBWorldObjectClient to)
    {
        var requests = QBGameControllerBase.OperationRequests;
        string name = ObjectTexts.NameOf(to.DocumentationType);
        string link = TM.GetTextWithValues("Link to {0}", name), delete = TM.GetTextWithValues("Delete the link to {0}", name);
        if (from.OutputLinkRefs.Find(known => known.InputWOID == to.Id) is { } logic)
            yield return (to, delete, () => requests.RemoveLink(logic.Id));
        else if (LogicObjectManager.ValidateLink(from.Id, to.Id, Registry, out _) == LogicObjectManager.ValidateLinkStatus.Ok)
            yield return (to, link, () => requests.AddLink(new(0, from.Id, to.Id, false)));
        if (from.ObjectLinkRefs.Find(known => known.ObjectConnectorWOID == from.Id && known.ObjectWOID == to.Id) is { } known)
            yield return (to, delete, () => requests.RemoveObjectLink(known.Id));
        else if (from.HasObjectConnector && from.ValidateObjectLinkTarget(to))
            yield return (to, link, () => requests.AddObjectLink(new() { ObjectConnectorWOID = from.Id, ObjectWOID = to.Id }));
    }
}
