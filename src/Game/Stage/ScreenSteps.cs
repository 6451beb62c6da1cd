/*
 * Registers values and conditions by which scripts read the open windows, the hint shown and the
 * notices. They are functions, so they are evaluated when asked and not when registered.
 */
using Pavuro.Client.Hints;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Game;

/// <summary>What scripts can say about the game's screens.</summary>
static class ScreenSteps
{
    internal static void Register()
    {
        // From the bottom up.
        StageSteps.Values["windows"] =
            () => string.Join(", ", Scenes.FindFirst<UIStack>()?.Names ?? throw new StageException("there are no screens."));
        // What a newcomer is told now.
        StageSteps.Values["hints"] = () => HintChooser.Present.Shown.OrNone() is { } hint ? hint.FirstTimeEvent.ToString() : "";
        // One condition per event, named "hint " and the event's name. It is false while no hint
        // is shown, as null equals no event.
        foreach (var what in Enum.GetValues<FirstTimeEvent>())
            StageSteps.Conditions[$"hint {what}"] = () => HintChooser.Present.Shown.OrNone()?.FirstTimeEvent == what;
        StageSteps.Values["notices"] = () => string.Join(", ", Notices());
    }

    /// <summary>
    /// Gives the type and the joined texts of each active notice, or nothing while there is no
    /// manager.
    /// </summary>
    static IEnumerable<string> Notices() => NotificationsManager.ActiveInstance.OrNone()?.NotificationAreas
        .SelectMany(area => area.ObjectPool!.ActiveInstances)
        .Select(notice => $"{notice.Type} \"{string.Join(' ', notice.Object.GetAllBelow<Text>().Select(text => text.Value))}\"") ?? [];
}
