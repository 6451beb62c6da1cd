using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Pavuro.Engine;

/// <summary>
/// The window with its drawing context, and the program's main loop. Off screen, it is an invisible image of a fixed size, with 60 frames
/// per second.
/// </summary>
public static unsafe class Window
{
    /// <summary>Frames per second while nothing is visible.</summary>
    const double UnseenRate = 60;

    /// <summary>
    /// Displays with vertical sync limit the frame rate. Not all do (covered windows, virtual machines), so the frame rate is also limited
    /// to the display's rate times this factor, which is high enough not to interfere with vertical sync.
    /// </summary>
    const double MaxRateFactor = 1.25;

    /// <summary>
    /// Maximum number of frames per second while the world is loading behind a cover. Most of these frames aren't drawn, so they don't wait
    /// for the screen.
    /// </summary>
    const double RateBehindCover = 500;

    /// <summary>
    /// While loading with software rendering, the minimum time in seconds between two drawn frames, which leaves more time for loading.
    /// </summary>
    const double RestBehindCover = 0.08;

    /// <summary>
    /// While loading with a GPU, the fraction of each refresh interval in which no frame is drawn. The next frame is still drawn in time
    /// for the display.
    /// </summary>
    const double ShareBehindCover = 0.25;

    /// <summary>The maximum part of the display that a new window fills. The rest leaves room for its title and frame.</summary>
    const float ShareOfDisplay = 0.9f;

    static SDL_Window* window;
    static SDL_GLContextState* context;
    static bool offScreen, minimised, captured, sizeChanged, closeAsked;
    static volatile bool endAsked, isInterrupted;
    static PosixSignalRegistration? hangUp;
    static double displayRate;

    /// <summary>Maximum number of drawn frames per second. The game itself continues at full speed in between.</summary>
    public static double FrameRateLimit { get; set; } = double.PositiveInfinity;

    /// <summary>The maximum duration of a frame in seconds. Longer pauses (a dragged window, a debugger) count as this.</summary>
    public static double MaxFrameTime { get; set; } = 0.25;

    /// <summary>Called when the player closes the window. If it returns false, the window stays open.</summary>
    public static Func<bool>? MayClose { get; set; }

    /// <summary>Whether nothing is drawn in this frame, because it wouldn't be visible.</summary>
    public static bool IsHidden => minimised || Rests;

    /// <summary>Whether this frame isn't drawn, and the last image stays on the screen.</summary>
    internal static bool Rests { get; private set; }

    /// <summary>Displayed in the task bar, for example.</summary>
    public static void SetIcon(Texture picture)
    {
        if (window == null || offScreen)
            return;
        // The system expects the top row first.
        byte[] pixels = picture.TopRowFirst();
        fixed (byte* data = pixels)
        {
            var surface = SDL_CreateSurfaceFrom(picture.Width, picture.Height, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, (nint)data,
                picture.Width * 4);
            SDL_SetWindowIcon(window, surface);
            SDL_DestroySurface(surface);
        }
    }

    /// <summary>In pixels. The player can change the size at any time.</summary>
    public static void Resize(int width, int height)
    {
        if (window == null)
            return;
        float density = SDL_GetWindowPixelDensity(window);
        SDL_SetWindowSize(window, (int)(width / density), (int)(height / density));
    }

    /// <summary>Changes take effect after some frames.</summary>
    public static bool FullScreen
    {
        get => window != null && SDL_GetWindowFlags(window).HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);
        set
        {
            if (window != null && !offScreen)
                SDL_SetWindowFullscreen(window, value);
        }
    }

    /// <summary>Returns null on success, or a message that tells the player what the machine lacks.</summary>
    /// <param name="meanwhile">Runs at the same time on another thread, because creating a window takes long.</param>
    /// <param name="fitsDisplay">Whether to adapt the size to the display's scale and free area.</param>
    public static string? Open(string title, int width, int height, bool offScreen = false, Action? meanwhile = null,
        bool fitsDisplay = false)
    {
        var others = meanwhile is null ? Task.CompletedTask : Task.Run(meanwhile);
        Window.offScreen = offScreen;
        if (offScreen)
            SDL_SetHint("SDL_VIDEO_DRIVER", "offscreen");
        // The name in task bars and volume mixers. By default, that of the runtime.
        SDL_SetAppMetadata(title, null, title);
        // Touches are handled separately. Input makes the first finger act as the mouse.
        SDL_SetHint("SDL_TOUCH_MOUSE_EVENTS", "0");
        // Pens act as the mouse. By default, they also act as a finger, and quick taps would click twice.
        SDL_SetHint("SDL_PEN_TOUCH_EVENTS", "0");
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO | SDL_InitFlags.SDL_INIT_GAMEPAD))
            return $"No screen to open a window on: {SDL_GetError()}";
        var display = SDL_GetPrimaryDisplay();
        SDL_Rect free;
        if (fitsDisplay && !offScreen && SDL_GetDisplayUsableBounds(display, &free))
            (width, height) = FitDisplay(width, height, SDL_GetDisplayContentScale(display), free.w, free.h);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        if (OperatingSystem.IsMacOS())
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_ALPHA_SIZE, 8);

        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL;
        if (!offScreen)
            flags |= SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        // Antialiasing, if the machine supports it. With software rendering, it would take four times as long as everything else.
        if ((offScreen || !TryCreate(title, width, height, flags, samples: 4)) && !TryCreate(title, width, height, flags, samples: 0))
        {
            string reason = SDL_GetError() ?? "";
            Close();
            return $"Pavuro draws with OpenGL 3.3, which this machine doesn't offer ({reason}). Update the graphics driver; on Linux install libgl1 and libegl1.";
        }
        // Off screen, small images are created on purpose.
        if (!offScreen)
            SDL_SetWindowMinimumSize(window, 640, 360);
        SDL_GL_SetSwapInterval(offScreen ? 0 : 1);
        Input.Host = new Host();
        GraphicsDevice.Start(name => SDL_GL_GetProcAddress(name));
        if (meanwhile is not null)
            GraphicsDevice.Current!.GetReady();
        others.GetAwaiter().GetResult();
        ReadSize();
        using (var devices = SDL_GetTouchDevices())
            Screen.HasTouch = devices is { Count: > 0 };
        return null;
    }

    /// <summary>Opens a message box of the operating system and waits until it is closed. Also works without a window.</summary>
    public static void ShowError(string title, string message) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null);

    /// <summary>Enlarges a window like everything else on the display, as far as there is room.</summary>
    internal static (int Width, int Height) FitDisplay(int width, int height, float scale, int freeWidth, int freeHeight)
    {
        float most = ShareOfDisplay * MathF.Min((float)freeWidth / width, (float)freeHeight / height);
        scale = MathF.Min(MathF.Max(1, scale), most);
        return ((int)(width * scale), (int)(height * scale));
    }

    static bool TryCreate(string title, int width, int height, SDL_WindowFlags flags, int samples)
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_MULTISAMPLEBUFFERS, samples > 0 ? 1 : 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_MULTISAMPLESAMPLES, samples);
        // The renderer is only known once there is a context. Software renderers take long to create a large multisampled window, and it
        // would be closed again, so it starts small.
        bool isTrial = samples > 0;
        window = isTrial
            ? SDL_CreateWindow(title, 1, 1, flags | SDL_WindowFlags.SDL_WINDOW_HIDDEN)
            : SDL_CreateWindow(title, width, height, flags);
        if (window != null)
            context = SDL_GL_CreateContext(window);
        if (context != null && (!isTrial || !GraphicsDevice.DrawsByProcessor(name => SDL_GL_GetProcAddress(name))))
        {
            if (isTrial)
            {
                SDL_SetWindowSize(window, width, height);
                SDL_SetWindowPosition(window, (int)SDL_WINDOWPOS_CENTERED, (int)SDL_WINDOWPOS_CENTERED);
                SDL_ShowWindow(window);
                // The caller reads the size, which some systems change with a delay.
                SDL_SyncWindow(window);
            }
            return true;
        }
        if (context != null)
            SDL_GL_DestroyContext(context);
        if (window != null)
            SDL_DestroyWindow(window);
        context = null;
        window = null;
        return false;
    }

    /// <summary>
    /// Runs frames until the game quits, the player closes the window, or the program is asked to end (Ctrl+C, or the terminal was closed).
    /// </summary>
    /// <param name="afterFrame">Called after a frame was drawn, before it is displayed.</param>
    public static void Run(Action? afterFrame = null)
    {
        endAsked = isInterrupted = false;
        // When a terminal closes, this signal comes several times, also while the program is ending.
        hangUp ??= PosixSignalRegistration.Create(PosixSignal.SIGHUP, static signal => signal.Cancel = endAsked = true);
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, AskToEnd);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, AskToEnd);
        var clock = Stopwatch.StartNew();
        double last = 0, due = 0, drawn = 0;
        for (TakeEvents(); !Loop.Quitting; TakeEvents())
        {
            double now = clock.Elapsed.TotalSeconds;
            bool isCovered = Camera.IsScreenCovered;
            Rests = now - drawn < Math.Max(1 / FrameRateLimit,
                !isCovered ? 0 : Graphics.IsSoftwareRenderer ? RestBehindCover : ShareBehindCover / displayRate);
            Loop.Frame((float)Math.Min(now - last, MaxFrameTime));
            last = now;
            afterFrame?.Invoke();
            if (!IsHidden)
            {
                SDL_GL_SwapWindow(window);
                drawn = now;
            }

            double length = 1 / (isCovered ? RateBehindCover : offScreen || minimised ? UnseenRate : displayRate * MaxRateFactor);
            due = Math.Max(due + length, clock.Elapsed.TotalSeconds - length);
            double rest = due - clock.Elapsed.TotalSeconds;
            if (rest > 0 && !(isCovered && Graphics.IsPreparing))
                Thread.Sleep(TimeSpan.FromSeconds(rest));
        }
    }

    public static void Close()
    {
        Input.Host = null;
        GraphicsDevice.Stop();
        if (context != null)
            SDL_GL_DestroyContext(context);
        if (window != null)
            SDL_DestroyWindow(window);
        context = null;
        window = null;
        SDL_Quit();
    }

    // Called on another thread. A second signal ends the program immediately.
    static void AskToEnd(PosixSignalContext signal)
    {
        signal.Cancel = !isInterrupted;
        isInterrupted = endAsked = true;
    }

    static void ReadSize()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        Screen.Width = Math.Max(1, width);
        Screen.Height = Math.Max(1, height);
        Screen.Scale = Math.Max(1, SDL_GetWindowDisplayScale(window));
        SDL_Rect safe;
        int across, down;
        if (SDL_GetWindowSafeArea(window, &safe) && SDL_GetWindowSize(window, &across, &down) && across > 0 && down > 0)
            Screen.SafeArea = (new((float)safe.x / across, 1 - (float)(safe.y + safe.h) / down),
                new((float)(safe.x + safe.w) / across, 1 - (float)safe.y / down));
        var display = SDL_GetDesktopDisplayMode(SDL_GetDisplayForWindow(window));
        displayRate = display != null && display->refresh_rate > 1 ? display->refresh_rate : 60;
        if (display != null)
            (Screen.DisplayWidth, Screen.DisplayHeight) =
                ((int)(display->w * display->pixel_density), (int)(display->h * display->pixel_density));
    }

    static void TakeEvents()
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
        {
            switch (e.Type)
            {
                case SDL_EventType.SDL_EVENT_QUIT:
                case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                    closeAsked = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                case SDL_EventType.SDL_EVENT_WINDOW_SAFE_AREA_CHANGED:
                case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED:
                    sizeChanged = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                case SDL_EventType.SDL_EVENT_WINDOW_HIDDEN:
                    minimised = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                case SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
                case SDL_EventType.SDL_EVENT_WINDOW_SHOWN:
                    minimised = false;
                    sizeChanged = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                    Input.FeedFocus(true);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    Input.FeedFocus(false);
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN:
                case SDL_EventType.SDL_EVENT_KEY_UP:
                    Input.FeedKey((Key)(int)e.key.scancode, e.key.down, e.key.repeat, LetterOf(e.key.key));
                    break;
                case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                    Input.FeedText(e.text.GetText() ?? "");
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_MOTION when captured:
                    Input.FeedMotion(new Vector2(e.motion.xrel, -e.motion.yrel) * SDL_GetWindowPixelDensity(window));
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                    Input.FeedPointer(ToPixels(e.motion.x, e.motion.y));
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                    if (MouseButton(e.button.button) is { } button)
                        Input.FeedKey(button, e.button.down);
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                    Input.FeedWheel(new(e.wheel.x, e.wheel.y));
                    break;
                case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                    FeedTouch(e.tfinger, TouchPhase.Began);
                    break;
                case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                    FeedTouch(e.tfinger, TouchPhase.Moved);
                    break;
                case SDL_EventType.SDL_EVENT_FINGER_UP:
                    FeedTouch(e.tfinger, TouchPhase.Ended);
                    break;
                case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                    FeedTouch(e.tfinger, TouchPhase.Canceled);
                    break;
                case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                    SDL_OpenGamepad(e.gdevice.which);
                    break;
                case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN:
                case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                    if (e.gbutton.button <= Key.GamepadRight - Key.GamepadSouth)
                        Input.FeedKey(Key.GamepadSouth + e.gbutton.button, e.gbutton.down);
                    break;
                case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION:
                    // The device reports down as positive on both sticks.
                    var axis = (GamepadAxis)e.gaxis.axis;
                    float value = Math.Max(-1, e.gaxis.value / 32767f);
                    Input.FeedGamepad(axis, axis is GamepadAxis.LeftY or GamepadAxis.RightY ? -value : value);
                    break;
            }
        }
        // Closing the last window is reported twice.
        if (endAsked || closeAsked && MayClose?.Invoke() != false)
            Loop.Quit();
        closeAsked = false;
        // Several size events only update the layout once.
        if (sizeChanged && !minimised)
            ReadSize();
        sizeChanged = false;
    }

    static Key LetterOf(SDL_Keycode code) =>
        code is >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z ? Key.A + (int)(code - SDL_Keycode.SDLK_A) : Key.None;

    static Key? MouseButton(int number) => number switch
    {
        1 => Key.MouseLeft,
        2 => Key.MouseMiddle,
        3 => Key.MouseRight,
        4 => Key.MouseBack,
        5 => Key.MouseForward,
        _ => null,
    };

    static void FeedTouch(SDL_TouchFingerEvent finger, TouchPhase phase)
    {
        // Some drivers of touchpads also report each finger. Scrolling with two would click.
        if (SDL_GetTouchDeviceType(finger.touchID) is SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE
            or SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_RELATIVE)
            return;
        // Some systems only report the touch screen after it was touched.
        Screen.HasTouch = true;
        Input.FeedTouch((int)((long)finger.fingerID & int.MaxValue), new(finger.x * Screen.Width, (1 - finger.y) * Screen.Height), phase);
    }

    static Vector2 ToPixels(float x, float y)
    {
        float density = SDL_GetWindowPixelDensity(window);
        return new(x * density, Screen.Height - y * density);
    }

    static Vector2 FromPixels(Vector2 pixel) => new Vector2(pixel.X, Screen.Height - pixel.Y) / SDL_GetWindowPixelDensity(window);

    /// <summary>Whether the pointer is captured. It then has no position on the screen and only reports movements.</summary>
    internal static bool HasCaughtPointer => captured;

    /// <summary>Converts a pixel from the lower left to a position on the desktop, in its units from the upper left.</summary>
    internal static Vector2 ToDesktop(Vector2 pixel)
    {
        int x, y;
        SDL_GetWindowPosition(window, &x, &y);
        return new Vector2(x, y) + FromPixels(pixel);
    }

    sealed class Host : IInputHost
    {
        public string Clipboard
        {
            get => SDL_GetClipboardText() ?? "";
            set => SDL_SetClipboardText(value);
        }

        public void ShowCursor(bool visible)
        {
            if (visible)
                SDL_ShowCursor();
            else
                SDL_HideCursor();
        }

        public string? PrintedOn(Key key)
        {
            // Same as the keys in events: keyboards with other alphabets have Latin letters, too.
            var code = key < Key.MouseLeft
                ? SDL_GetKeyFromScancode((SDL_Scancode)(int)key, SDL_Keymod.SDL_KMOD_NONE, true) : SDL_Keycode.SDLK_UNKNOWN;
            return Rune.TryCreate((uint)code, out var letter) && !Rune.IsControl(letter) && !Rune.IsWhiteSpace(letter)
                ? Rune.ToUpperInvariant(letter).ToString() : null;
        }

        public void CapturePointer(bool capture, Vector2 position)
        {
            captured = capture;
            SDL_SetWindowRelativeMouseMode(window, false);
            // Players can also start or return with the keyboard, but the pointer can only be captured inside the window.
            bool isOutside = capture && SDL_GetMouseFocus() != window;
            // If the window has just lost the focus, the pointer belongs to other windows. Off screen there is none.
            if ((isOutside || !capture) && !offScreen && SDL_GetWindowFlags(window).HasFlag(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS))
            {
                var place = FromPixels(isOutside ? new Vector2(Screen.Width, Screen.Height) / 2 : position);
                SDL_WarpMouseInWindow(window, place.X, place.Y);
            }
            SDL_SetWindowRelativeMouseMode(window, capture);
        }

        public void SetTextInput(bool on, Vector2 caret)
        {
            if (!on)
            {
                SDL_StopTextInput(window);
                return;
            }
            var place = FromPixels(caret);
            var area = new SDL_Rect { x = (int)place.X, y = (int)place.Y, w = 1, h = 20 };
            SDL_SetTextInputArea(window, &area, 0);
            if (!SDL_TextInputActive(window))
                SDL_StartTextInput(window);
        }
    }
}
