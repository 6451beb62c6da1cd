/*
 * Turns each connector of an object into a Plug, and each link it has or could take into a
 * LinkChoice. Existing reads the link references, while Possible searches the world's objects; Of
 * merges, sorts and limits both. Nothing changes in the world until a choice's Action is invoked,
 * and Show only previews the choice.
 */
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Model;

namespace Pavuro.Client.Editor;

/// <summary>
/// The links that can be deleted or made from a thing's connectors without a pointer: first those that there are, then those to what is
/// in sight, the nearest first.
/// </summary>
static class LinkChoices
{
    /// <summary>As many as a menu has room for; out of so many that are asked.</summary>
    const int Most = 12, MostAsked = 150;

    static QBWorldObjectClientManagerNetwork Registry => QBGameControllerBase.WOCM;

    internal static bool Has(QBWorldObjectClient wo) => wo.HasOutputConnector || wo.HasObjectConnector;

    internal static List<LinkChoice> Of(QBWorldObjectClient wo, SelectionController selection)
    {
        var plugs = new List<Plug>();
        if (wo.HasOutputConnector)
            plugs.Add(new(wo, SelectedConnector.Output));
        if (wo.HasObjectConnector)
            plugs.Add(new(wo, SelectedConnector.Object));
        var choices = plugs.SelectMany(Existing).OrderBy(choice => choice.Distance).Take(Most).ToList();
        // New links fill only the room that is left: 5 existing ones leave 7 places, 12 leave
        // none. Two plugs can offer up to 24, so they are sorted together before the cut.
        choices.AddRange(plugs.SelectMany(plug => Possible(plug, selection)).OrderBy(choice => choice.Distance).Take(Most - choices.Count));
        return choices;
    }

    static IEnumerable<LinkChoice> Existing(Plug plug)
    {
        var requests = QBGameControllerBase.OperationRequests;
        if (plug.Connector == SelectedConnector.Output)
        {
            foreach (var link in plug.Owner.OutputLinkRefs)
                if (Registry.GetWorldObjectClient(link.InputWOID) is { } end)
                    yield return new(plug, end, Exists: true, () => requests.RemoveLink(link.Id));
            yield break;
        }
        // An object can also be the target in these references, so only links that start at its
        // own connector count. Those whose target isn't found are skipped.
        foreach (var link in plug.Owner.ObjectLinkRefs)
            if (link.ObjectConnectorWOID == plug.Owner.Id && Registry.GetWorldObjectClient(link.ObjectWOID) is { } end)
                yield return new(plug, end, Exists: true, () => requests.RemoveObjectLink(link.Id));
    }

    /// <summary>
    /// Fit is asked last and lazily, from the nearest pivot outwards, until 12 fit or 150 were
    /// asked. A fitting object beyond those 150 isn't offered.
    /// </summary>
    static IEnumerable<LinkChoice> Possible(Plug plug, SelectionController selection) => Registry.WorldObjects.Values
        .Where(other => plug.CouldTake(other) && EditModeObjectPicker.IsInSight(other) && selection.CanBeSelected(other))
        .OrderBy(other => Vector3.DistanceSquared(other.WorldPivot, plug.Owner.WorldPivot)).Take(MostAsked)
        .Where(other => plug.Fit(other) == LinkFit.Fits).Take(Most)
        .Select(other => new LinkChoice(plug, other, Exists: false, () => plug.LinkTo(other)));
}

/// <param name="Exists">It would be deleted.</param>
sealed record LinkChoice(Plug Plug, QBWorldObjectClient Target, bool Exists, Action Action)
{
    readonly BoxLight light = new(BoxLight.Chosen);

    /// <summary>In metres.</summary>
    internal int Distance { get; } = (int)MathF.Round(Vector3.Distance(Plug.Position, Plug.SocketOf(Target)));

    internal string Text => Exists
        ? TM.GetTextWithValues("Delete the link to {0}", Plug.NameOf(Target)) : TM.GetTextWithValues("Link to {0}", Plug.NameOf(Target));

    /// <summary>In the world, with its wire.</summary>
    internal void Show(bool isShown)
    {
        // The target may be gone by now, and without a registry the comparison with true gives
        // false.
        bool isThere = isShown && QBGameControllerBase.WOCMOrNone?.Contains(Target.Id) == true;
        light.Show(isThere ? Target : null);
        if (isThere)
            Plug.ShowWire(Target);
        else if (QBGameControllerBase.WOCMOrNone is not null)
            Plug.HideWire();
    }
}
