using System.Security.Cryptography;
using System.Text;
using Pavuro.Client.Npcs;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Game;

/// <summary>What scripts can ask about those who fight by themselves.</summary>
static class NpcSteps
{
    /// <summary>Clients that are asked at about the same time meet at such a moment of the server's clock.</summary>
    const int MeetingMilliseconds = 1000;

    static int? meeting;

    internal static void Register() => StageSteps.Values["npcs"] = Describe;

    /// <summary>Equal on all clients at the same moment, when they see the same.</summary>
    static string? Describe()
    {
        meeting ??= (ServerTime.Milliseconds / MeetingMilliseconds + 1) * MeetingMilliseconds;
        if (ServerTime.Milliseconds < meeting)
            return null;
        int time = meeting.Value;
        meeting = null;
        string[] all = [.. QBGameControllerBase.WOCM.WorldObjects.Values.OrderBy(wo => wo.Id).Select(wo => Describe(wo, time))
            .OfType<string>()];
        string digest = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(string.Join("\n", all))))[..8];
        return $"{all.Length} at {time} ms: {digest} ({string.Join("; ", all)})";
    }

    static string? Describe(QBWorldObjectClient wo, int time) => wo switch
    {
        QBAdvancedGhost ghost when ghost.Interactable != null =>
            FormattableString.Invariant(
                $"oculus {ghost.Behaviour.CurrentState} {ghost.Interactable.Health:0} {ghost.Behaviour.PatrolAt(time):0.0}"),
        QBGhostInstance ghost => FormattableString.Invariant($"ghost after {ghost.Target} {ghost.PatrolAt(time / 1000.0):0.0}"),
        QBSentryGun gun when gun.Interactable != null =>
            FormattableString.Invariant($"sentry gun {(gun.Interactable.IsDead ? "dead" : "on guard")} {gun.Interactable.Health:0}"),
        _ => null,
    };
}
