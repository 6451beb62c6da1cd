using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Model;

namespace Pavuro.Game;

/// <summary>What scripts can say about levers, links and the like.</summary>
static class LogicSteps
{
    /// <summary>Clients that are asked at about the same time meet at such a moment of the logic.</summary>
    const int MeetingMilliseconds = 1000;

    static LogicObjectManager? watched;
    static string? digest;

    internal static void Register() => StageSteps.Values["logic"] = Describe;

    /// <summary>Equal on all clients at the same moment, when their logic is in the same state.</summary>
    static string? Describe()
    {
        if (watched is null)
        {
            watched = QBGameControllerBase.Game.LogicObjectManager;
            watched.Computed += Look;
        }
        if (digest is null)
            return null;
        string found = digest;
        watched.Computed -= Look;
        (watched, digest) = (null, null);
        return found;
    }

    static void Look()
    {
        if (watched!.TimeStamp % MeetingMilliseconds == 0)
            digest ??= $"{watched.Count} objects at {watched.TimeStamp} ms: {watched.GetDigest()}";
    }
}
