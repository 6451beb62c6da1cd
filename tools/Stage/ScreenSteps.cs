/*
 * Lets scripts read the open windows, the current hint and the notices, and force a hint to the
 * front. The objects are searched in the scene at each query, because no reference to them is
 * kept. Without a hint activator or a notification manager, the hint and notice values are empty,
 * while missing screens raise an exception.
 */
using System.Collections;
using Pavuro.Client.Hints;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>Script steps for the screens.</summary>
static class ScreenSteps
{
    internal static void Register()
    {
        // From bottom to top.
        StageSteps.Values["windows"] =
            () => string.Join(", ", Scenes.FindFirst<UIStack>()?.Names ?? throw new StageException("there are no screens."));
        // The current hint for new players.
        StageSteps.Values["hints"] = () => Hint == FirstTimeEvent.NoEvent ? "" : Hint.ToString();
        // Each pass has its own variable, so each condition keeps comparing with its own event.
        foreach (var what in Enum.GetValues<FirstTimeEvent>())
            StageSteps.Conditions[$"hint {what}"] = () => Hint == what;
        StageSteps.Register("teach", static (_, words) => Teach(Enum.Parse<FirstTimeEvent>(words.Word(1))));
        StageSteps.Values["notices"] = () => string.Join(", ", Notices());
    }

    static FirstTimeEvent Hint => Scenes.FindFirst<FirstTimeElementActivator>()?.Shown ?? FirstTimeEvent.NoEvent;

    /// <summary>Shows a hint regardless of those that usually come first.</summary>
    static IEnumerator Teach(FirstTimeEvent what)
    {
        var hints = Scenes.FindFirst<FirstTimeElementActivator>()?.Object.GetAllBelow<FirstTimeActivatableElementBase>().ToList() ?? [];
        // Also covers a scene without an activator, where the list is empty. Past this point it
        // has at least one hint, so Max below can't fail: priorities 1, 4 and 7 give the wanted
        // hint 8.
        if (hints.Find(hint => hint.FirstTimeEvent == what).OrNull() is not { } wanted)
            throw new StageException($"there is no hint {what}.");
        (wanted.Priority, wanted.PrerequisiteEvent, wanted.Pause, wanted.DelayBeforeShown) =
            (hints.Max(static hint => hint.Priority) + 1, FirstTimeEvent.NoEvent, 0, 0);
        wanted.Hide();
        yield return null;
    }

    static IEnumerable<string> Notices() => NotificationsManager.ActiveInstance.OrNull()?.NotificationAreas
        .SelectMany(area => area.ObjectPool.ActiveInstances)
        .Select(notice => $"{notice.Type} \"{string.Join(' ', notice.Object.GetAllBelow<Text>().Select(text => text.Value))}\"") ?? [];
}
