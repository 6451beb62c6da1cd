using System.Collections;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Cubes;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Shows all samples one after the other, with their names. Page Down goes to the next one, and L changes the language.</summary>
sealed class ScreenShow : Component
{
    const float Seconds = 3;

    internal const string LongText =
        "Whoever builds a bridge should know how wide the river is, and whoever crosses it, how deep. This bridge costs more than you have.";

    bool isGerman;

    public Sample[] Samples { get; set; } = [];

    public required Text Caption { get; set; }

    /// <summary>Avatars with the default body.</summary>
    internal OfflineBodies Bodies => field ??= new(new() { CubeModelMaterial = MaterialLoader.Current!.CubeModelMaterial });

    internal IModalPopupCreator Popups => FindAbove<IModalPopupCreator>()!;

    /// <param name="window">A copy, not a template.</param>
    /// <param name="prepare">Sets the content of the window after it has opened.</param>
    internal void Open(SceneObject window, UIPushOption option = UIPushOption.Blocking, Action<SceneObject>? prepare = null)
    {
        FindAbove<IUIStack>()!.Push(window, option, null, UIGroupFlags.Default);
        prepare?.Invoke(window);
    }

    /// <summary>Shows an element that belongs to no window stack.</summary>
    internal static SceneObject Create(SceneObject template)
    {
        var screen = template.Copy();
        screen.Destroy(Seconds);
        return screen;
    }

    internal void Post(NotificationType type, params ReadOnlySpan<(byte Key, object Value)> values)
    {
        var data = new ParameterTable();
        foreach (var (key, value) in values)
            data[key] = value;
        NotificationController.PushNotification(type, data, NotificationLifetime.Low);
    }

    protected override void Start() => StartRoutine(Run());

    protected override void Update()
    {
        // This scene has no session that would advance the round.
        QBGameControllerBase.Game.NetworkGameStateListener.Update();
        if (!Input.WentDown(Key.L))
            return;
        isGerman = !isGerman;
        TM.UseLanguage(isGerman ? "de_DE" : "en_US",
            isGerman ? PoCatalog.Read(File.ReadAllText(Path.Combine(Assets.Folder, "languages", "de_DE.po"))) : null);
    }

    IEnumerator Run()
    {
        for (int i = 0; ; i = (i + 1) % Samples.Length)
        {
            Caption.Value = $"{i + 1}/{Samples.Length} {Samples[i].Name}";
            Samples[i].Show(this);
            for (float shown = 0; shown < Seconds && !Input.WentDown(Key.PageDown); shown += Time.Delta)
                yield return null;
            FindAbove<IUIStack>()!.PopToGroup(UIGroupFlags.StackBottom);
            yield return Wait.Seconds(0.3f);
        }
    }
}
