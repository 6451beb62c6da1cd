using System.Collections;
using Pavuro.Client.Hints;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>What scripts can say about the game's screens.</summary>
static class ScreenSteps
{
    internal static void Register()
    {
        // From the bottom up.
        StageSteps.Values["windows"] =
            () => string.Join(", ", Scenes.FindFirst<UIStack>()?.Names ?? throw new StageException("there are no screens."));
        // What a newcomer is told now.
        StageSteps.Values["hints"] = () => Hint == FirstTimeEvent.NoEvent ? "" : Hint.ToString();
        foreach (var what in Enum.GetValues<FirstTimeEvent>())
            StageSteps.Conditions[$"hint {what}"] = () => Hint == what;
        StageSteps.Register("teach", static (_, words) => Teach(Enum.Parse<FirstTimeEvent>(words.Word(1))));
        StageSteps.Values["notices"] = () => string.Join(", ", Notices());
    }

    static FirstTimeEvent Hint => Scenes.FindFirst<FirstTimeElementActivator>()?.Shown ?? FirstTimeEvent.NoEvent;

    /// <summary>Whatever else there is to learn first.</summary>
    static IEnumerator Teach(FirstTimeEvent what)
    {
        var hints = Scenes.FindFirst<FirstTimeElementActivator>()?.Object.GetAllBelow<FirstTimeActivatableElementBase>().ToList() ?? [];
        if (hints.Find(hint => hint.FirstTimeEvent == what).OrNone() is not { } wanted)
            throw new StageException($"there is no hint {what}.");
        (wanted.Priority, wanted.PrerequisiteEvent, wanted.DelayBeforeShown) =
            (hints.Max(static hint => hint.Priority) + 1, FirstTimeEvent.NoEvent, 0);
        wanted.Hide();
        yield return null;
    }

    static IEnumerable<string> Notices() => NotificationsManager.ActiveInstance.OrNone()?.NotificationAreas
        .SelectMany(area => area.ObjectPool.ActiveInstances)
        .Select(notice => $"{notice.Type} \"{string.Join(' ', notice.Object.GetAllBelow<Text>().Select(text => text.Value))}\"") ?? [];
}
