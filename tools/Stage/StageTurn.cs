using System.Text.Json;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Foundation;

namespace Pavuro.Stage;

/// <summary>
/// A script for a client that has played another one already. It joins in a fraction of the time that a new one takes, and finds
/// everything as that would.
/// </summary>
/// <param name="Out">Where pictures go.</param>
/// <param name="Since">Nothing that was saved before belongs to this performance.</param>
sealed record StageTurn(string Script, string Out, string ServerFolder, DateTime Since)
{
    /// <summary>What a client says, on a line of its own, when a script is over and it would play the next.</summary>
    internal const string Ready = "\u0004";

    /// <summary>Waits until there is one; null when there are no more.</summary>
    internal static StageTurn? Next()
    {
        Forget();
        Console.Error.WriteLine(Ready);
        Console.WriteLine(Ready);
        return Console.ReadLine() is { } line ? JsonSerializer.Deserialize<StageTurn>(line) : null;
    }

    internal void Write(TextWriter client)
    {
        client.WriteLine(JsonSerializer.Serialize(this));
        client.Flush();
    }

    // What a run of the program keeps from one session to the next.
    static void Forget()
    {
        SessionState.End();
        StageSteps.Hands.LetGo();
        QBNetworkGame.Detour = null;
        QBGameControllerBase.PartingWords = null;
        TogglePreviewState.FreeTryWithoutAdAvailable = true;
    }
}
