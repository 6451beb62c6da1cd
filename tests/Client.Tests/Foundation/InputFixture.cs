/*
 * Feeds keys and touches to the static input and runs a frame after each change, so a test can
 * check the controls right after the call. Keys stay held until they are released or the input is
 * reset.
 */
using System.Numerics;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

/// <summary>Simulates keys and touches frame by frame.</summary>
public abstract class InputFixture : IDisposable
{
    protected InputFixture()
    {
        Input.Reset();
        // Earlier tests may have changed the screen's size or suppressed input.
        (Screen.Width, Screen.Height) = (1280, 720);
        // Suppressed input comes back only after two frames without renewal.
        Pass(2);
        QBInputWrapper.SetInputMap(new DesktopPlayMode());
    }

    public virtual void Dispose()
    {
        // Touches that are still down are ended, and a frame handles this before the reset.
        foreach (var touch in Input.Touches)
            Input.FeedTouch(touch.Id, touch.Position, TouchPhase.Ended);
        Pass();
        Scenes.Clear();
        Input.Reset();
        SessionState.End();
        GC.SuppressFinalize(this);
    }

    protected static void Pass(int frames = 1, float seconds = 0.02f)
    {
        for (int i = 0; i < frames; i++)
            Loop.Frame(seconds);
    }

    protected static void Press(params Key[] keys)
    {
        // All keys are fed before the one frame, so they go down together.
        foreach (var key in keys)
            Input.FeedKey(key, true);
        Pass();
    }

    protected static void Release(params Key[] keys)
    {
        foreach (var key in keys)
            Input.FeedKey(key, false);
        Pass();
    }

    protected static void Touch(Vector2 position, TouchPhase phase, int finger = 0)
    {
        Input.FeedTouch(finger, position, phase);
        Pass();
    }
}
