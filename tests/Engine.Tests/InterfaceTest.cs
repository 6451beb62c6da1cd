/*
 * Feeds simulated input to an empty, live screen. Each helper runs a frame after its input, so a
 * test can check the effect at once. Screen size and input are static state, so a class that
 * overrides Dispose must call this one to restore them.
 */
namespace Pavuro.Engine.Tests;

/// <summary>Provides an empty screen of 1920 by 1080 pixels, with one pixel per unit, and simulates mouse and keyboard.</summary>
public abstract class InterfaceTest : EngineTest
{
    /// <summary>
    /// Hides the engine's class of this name, which is therefore written Engine.Screen.
    /// </summary>
    protected readonly SceneObject Screen;

    protected InterfaceTest()
    {
        Interface.Selected = null;
        (Engine.Screen.Width, Engine.Screen.Height) = (1920, 1080);
        Screen = new Overlay("Screen").Copy();
        Loop.Frame(0.01f);
    }

    public override void Dispose()
    {
        Input.Reset();
        Loop.Frame(0.01f);
        (Engine.Screen.Width, Engine.Screen.Height) = (1280, 720);
        base.Dispose();
    }

    protected static void Move(float x, float y)
    {
        Input.FeedPointer(new(x, y));
        Loop.Frame(0.01f);
    }

    protected static void Press(Key key, bool down)
    {
        Input.FeedKey(key, down);
        Loop.Frame(0.01f);
    }

    protected static void Click(SceneObject thing)
    {
        var middle = thing.Rect.ToScreen((thing.Rect.Min + thing.Rect.Max) / 2);
        Input.FeedPointer(middle);
        Input.FeedKey(Key.MouseLeft, true);
        Input.FeedKey(Key.MouseLeft, false);
        Loop.Frame(0.01f);
    }

    protected static void Type(string text)
    {
        Input.FeedText(text);
        Loop.Frame(0.01f);
    }

    /// <summary>
    /// The `with` key goes down first and up only after a frame, so Shift and Tab are seen
    /// together.
    /// </summary>
    protected static void Tap(Key key, Key with = Key.None)
    {
        Input.FeedKey(with, true);
        Input.FeedKey(key, true);
        Input.FeedKey(key, false);
        Loop.Frame(0.01f);
        Input.FeedKey(with, false);
        Loop.Frame(0.01f);
    }
}
