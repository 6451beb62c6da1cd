/*
 * Gives each derived test a new screen with a blocker, an input silencer and a window stack, and
 * collects the errors logged meanwhile. The constructor clears the scenes, subscribes to the log
 * and puts a live copy of the screen in place, and Dispose unsubscribes. Tests open windows with
 * Push and check the log with TakeErrors.
 */
using Pavuro.Client.Tests.Foundation;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.UI;

/// <summary>An empty screen with a window stack.</summary>
public abstract class ScreenFixture : InputFixture
{
    readonly List<string> errors = [];

    protected ScreenFixture()
    {
        Scenes.Clear();
        Log.Received += Collect;
        Blocker = new Picture("Blocker") { Anchor = Anchor.Fill, Color = Color.Black.WithAlpha(0.6f), ReceivesPointer = true };
        Screen = new Overlay("Screen") { Children = { Blocker.Object } };
        Silence = Screen.Add(new DisableInput { Enabled = false });
        Stack = Screen.Add(new UIStack { Root = Screen, Blocker = Blocker, InputBlocker = Silence });
        // What was built so far is the template. The properties must be read again from the copy,
        // or tests would observe objects that are not live.
        Screen = Screen.Copy();
        (Stack, Silence, Blocker) = (Screen.Get<UIStack>()!, Screen.Get<DisableInput>()!, Screen.Find("Blocker")!.Get<Image>()!);
        Pass();
    }

    protected SceneObject Screen { get; }

    protected UIStack Stack { get; }

    protected Image Blocker { get; }

    protected DisableInput Silence { get; }

    protected string[] TakeErrors()
    {
        // Copies before clearing, so each error is handed out once.
        string[] taken = [.. errors];
        errors.Clear();
        return taken;
    }

    public override void Dispose()
    {
        // The log's event is static and would otherwise keep calling this fixture during later
        // tests.
        Log.Received -= Collect;
        base.Dispose();
    }

    protected SceneObject Push(string name, UIPushOption option = UIPushOption.None, UIGroupFlags group = UIGroupFlags.Default,
        Action? onPop = null)
    {
        var window = new Panel(name) { Anchor = Anchor.Center, Size = new(400, 200) }.Copy();
        Stack.Push(window, option, onPop, group);
        return window;
    }

    void Collect(LogType type, string message, string stack)
    {
        // Plain messages and warnings are ignored, and other types count as errors.
        if (type is not (LogType.Log or LogType.Warning))
            errors.Add(message);
    }
}
