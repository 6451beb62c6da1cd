using Pavuro.Client.Session;
using Pavuro.Client.Social;

namespace Pavuro.Stage;

/// <summary>What scripts can say about what players tell each other, and how they stand to each other.</summary>
static class ChatSteps
{
    internal static void Register()
    {
        StageSteps.Values["chat"] = () => string.Join(" | ",
            QBGameControllerBase.ChatLog.Lines.Select(line => $"{line.Type} {line.Speaker?.Name}: {line.Text}"));
        // By the numbers of their accounts, as some may be elsewhere.
        StageSteps.Values["friends"] =
            () => string.Join(", ", QBGameControllerBase.Game.Friends.Friends.Values.Select(friend => $"{friend.ProfileID} {friend.Status}")
            .Concat(QBGameControllerBase.Game.Friends.Pending.Values.Select(friend => $"{friend.ProfileID} asks")));
    }
}
