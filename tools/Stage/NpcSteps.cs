/*
 * Describes the NPCs as one text with their number, a moment of the server's clock and a digest,
 * so that the states of several clients can be compared.
 */
using Pavuro.Client.Npcs;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Stage;

/// <summary>Script steps for NPCs.</summary>
static class NpcSteps
{
    static readonly Meeting meeting = new(1000);

    internal static void Register() => StageSteps.Values["npcs"] = Describe;

    /// <summary>Equal on all synchronized clients at the same moment.</summary>
    static string? Describe()
    {
        // Null means that the moment hasn't come yet, and the value must be queried again.
        if (meeting.Await() is not { } time)
            return null;
        // The digest depends on the order, so the objects are sorted by id. OfType drops the nulls
        // of objects without a description.
        string[] all = [.. QBGameControllerBase.WOCM.WorldObjects.Values.OrderBy(wo => wo.Id).Select(wo => Describe(wo, time))
            .OfType<string>()];
        return $"{all.Length} at {time} ms: {WorldSteps.Digest(string.Join('\n', all))} ({string.Join("; ", all)})";
    }

    /// <summary>
    /// Patrols are evaluated at the agreed time, not at the time of the frame, which differs
    /// between clients.
    /// </summary>
    static string? Describe(QBWorldObjectClient wo, int time) => wo switch
    {
        QBAdvancedGhost ghost when ghost.Interactable != null =>
            FormattableString.Invariant(
                $"oculus {ghost.Behavior.CurrentState} {ghost.Interactable.Health:0} {ghost.Behavior.PatrolAt(time):0.0}"),
        QBGhostInstance ghost => FormattableString.Invariant($"ghost after {ghost.Target} {ghost.PatrolAt(time / 1000.0):0.0}"),
        QBSentryGun gun when gun.Interactable != null =>
            FormattableString.Invariant($"sentry gun {(gun.Interactable.IsDead ? "dead" : "on guard")} {gun.Interactable.Health:0}"),
        _ => null,
    };
}
