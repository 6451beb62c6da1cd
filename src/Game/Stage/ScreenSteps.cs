using Pavuro.Client.UI;
using Pavuro.Engine;

namespace Pavuro.Game;

/// <summary>What scripts can say about the game's screens.</summary>
static class ScreenSteps
{
    internal static void Register()
    {
        // From the bottom up.
        StageSteps.Values["windows"] =
            () => string.Join(", ", Scenes.FindFirst<UIStack>()?.Names ?? throw new StageException("there are no screens."));
        StageSteps.Values["notices"] = () => string.Join(", ", Notices());
    }

    static IEnumerable<string> Notices() => NotificationsManager.ActiveInstance.OrNone()?.NotificationAreas
        .SelectMany(area => area.ObjectPool!.ActiveInstances)
        .Select(notice => $"{notice.Type} \"{string.Join(' ', notice.Object.GetAllBelow<Text>().Select(text => text.Value))}\"") ?? [];
}
