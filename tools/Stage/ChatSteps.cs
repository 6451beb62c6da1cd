using Pavuro.Client.Session;
using Pavuro.Client.Social;

namespace Pavuro.Stage;

/// <summary>Script steps for chat and friendships.</summary>
static class ChatSteps
{
    internal static void Register()
    {
        StageSteps.Values["chat"] = () => string.Join(" | ",
            QBGameControllerBase.ChatLog.Lines.Select(line => $"{line.Type} {line.Speaker?.Name}: {line.Text}"));
        // By account ids, because some friends may be in other worlds.
        StageSteps.Values["friends"] =
            () => string.Join(", ", QBGameControllerBase.Game.Friends.Friends.Values.Select(friend => $"{friend.ProfileID} {friend.Status}")
            .Concat(QBGameControllerBase.Game.Friends.Pending.Values.Select(friend => $"{friend.ProfileID} asks")));
    }
}
