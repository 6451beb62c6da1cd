/*
 * Checks the window loop, the frame limiter and the choice of window size. The two loop tests hand
 * Window.Run a callback that acts as the script: it counts frames, pushes SDL events or asks the
 * loop to quit. Window and Loop keep static state, so Dispose has to reset both after each test.
 */
using SDL;
using static SDL.SDL3;

namespace Pavuro.Engine.Tests;

public sealed class WindowTest : EngineTest
{
    public override void Dispose()
    {
        // Loop.Quitting stays true once a loop has ended. Without the reset, the next test's
        // Window.Run would inherit it.
        Window.Close();
        Loop.Quitting = false;
        base.Dispose();
    }

    [Fact]
    public void Window_MinimizedUnfocusedClosed_StopsDrawingFreesCursorQuits()
    {
        Assert.Null(Window.Open("Test", 640, 360, offScreen: true));
        SceneObject.Create("Camera").Add(new Camera());
        int drawn = 0, frame = 0;
        Camera.Main!.AfterRender += _ => drawn++;
        Window.Run(() =>
        {
            switch (frame++)
            {
                // The callback runs after drawing: calls 0, 1 and 2 have drawn 3 images.
                // Minimizing here keeps calls 3 and 4 from drawing, and restoring in call 4 brings
                // the fourth image before call 5.
                case 2:
                    Assert.Equal(3, drawn);
                    Input.CursorLocked = true;
                    Send(SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED);
                    break;
                case 4:
                    Assert.Equal(3, drawn);
                    Assert.True(Input.CursorLocked);
                    Send(SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST);
                    Send(SDL_EventType.SDL_EVENT_WINDOW_RESTORED);
                    break;
                case 5:
                    Assert.Equal(4, drawn);
                    Assert.False(Input.CursorLocked);
                    Send(SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED);
                    break;
            }
            // Ends the test if the close request doesn't stop the loop, which would otherwise run
            // forever.
            Assert.True(frame < 10);
        });
        Assert.Equal((6, 4), (frame, drawn));
    }

    [Fact]
    public void Window_WithoutVerticalSync_LimitsFrameRate()
    {
        SDL_SetHint("SDL_VIDEO_DRIVER", "offscreen");
        Assert.Null(Window.Open("Test", 640, 360));
        double start = Time.Real;
        int frames = 0;
        Window.Run(() =>
        {
            frames++;
            if (Time.Real - start > 0.3)
                Loop.Quit();
        });
        // At most 60 frames in 0.3 s means about 200 per second. An unlimited loop without a
        // visible window would draw far more.
        Assert.InRange(frames, 1, 60);
    }

    /// <summary>
    /// The size is 1280x720 times the scale if that fits. The smaller results match 90 % of the
    /// free height at 16:9: 728 * 0.9 = 655.2, and 655.2 * 16 / 9 = 1164.8, cut to 1164x655.
    /// </summary>
    [Theory]
    [InlineData(1920, 1040, 1, 1280, 720)]
    [InlineData(3840, 2064, 2, 2560, 1440)] // a large display on which everything is enlarged
    [InlineData(1366, 728, 1, 1164, 655)] // a small laptop
    [InlineData(1920, 1008, 1.5f, 1612, 907)]
    public void FitDisplay_AdaptsSizeToScaleAndRoom(int freeWidth, int freeHeight, float scale, int width, int height) =>
        Assert.Equal((width, height), Window.FitDisplay(1280, 720, scale, freeWidth, freeHeight));

    static unsafe void Send(SDL_EventType type)
    {
        var message = new SDL_Event { type = (uint)type };
        SDL_PushEvent(&message);
    }
}
