using System.Numerics;
using System.Runtime.InteropServices;
using Pavuro.Engine;

namespace Pavuro.Stage;

/// <summary>Keyboard and mouse for scripts.</summary>
interface IInputDriver
{
    void Press(Key key, bool down);

    /// <param name="pixel">From the lower left corner, as everywhere in the game.</param>
    void Point(Vector2 pixel);

    /// <summary>Moves the mouse by the given pixels. Positive y is up.</summary>
    void Move(Vector2 pixels);

    void Turn(float notches);

    void Write(string text);

    /// <summary>Releases everything, for the next script.</summary>
    void LetGo();
}

/// <summary>Sends input directly to the game, which has no other input off screen.</summary>
sealed class InjectedInput : IInputDriver
{
    public void Press(Key key, bool down) => Input.FeedKey(key, down);

    public void Point(Vector2 pixel) => Input.FeedPointer(pixel);

    public void Move(Vector2 pixels) => Input.FeedMotion(pixels);

    public void Turn(float notches) => Input.FeedWheel(new(0, notches));

    public void Write(string text) => Input.FeedText(text);

    public void LetGo() => Input.Reset();
}

/// <summary>
/// Uses keyboard and mouse of the screen with the window. As with real input, the game receives it later, and only what the window system
/// lets through.
/// </summary>
sealed partial class SystemInput : IInputDriver
{
    /// <summary>The first key codes of the screen are unused.</summary>
    const uint FirstCode = 8;

    /// <summary>The window system's codes of the keys from <see cref="Key.A"/> on, in the order of our enum.</summary>
    static ReadOnlySpan<byte> Codes =>
    [
        30, 48, 46, 32, 18, 33, 34, 35, 23, 36, 37, 38, 50, 49, 24, 25, 16, 19, 31, 20, 22, 47, 17, 45, 21, 44,
        2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 28, 1, 14, 15, 57, 12, 13, 26, 27, 43, 43, 39, 40, 41, 51, 52, 53, 58,
        59, 60, 61, 62, 63, 64, 65, 66, 67, 68, 87, 88, 99, 70, 119, 110, 102, 104, 111, 107, 109, 106, 105, 108, 103,
        69, 98, 55, 74, 78, 96, 79, 80, 81, 75, 76, 77, 71, 72, 73, 82, 83, 86, 127,
    ];

    /// <summary>The same from <see cref="Key.LeftControl"/> on.</summary>
    static ReadOnlySpan<byte> HeldCodes => [29, 42, 56, 125, 97, 54, 100, 126];

    readonly nint screen = XOpenDisplay(null);
    readonly HashSet<Key> held = [];
    Vector2 owed;

    public void Press(Key key, bool down)
    {
        if (key == Key.None)
            return;
        if (down)
            held.Add(key);
        else
            held.Remove(key);
        if (key >= Key.MouseLeft)
            Click(ButtonOf(key), down);
        else
            Strike(CodeOf(key), down);
        Send();
    }

    public void Point(Vector2 pixel)
    {
        // A captured pointer has no position on the screen, and only its movements count.
        if (Window.HasCaughtPointer)
        {
            owed = default;
            Move(pixel - Input.LastPointer);
            return;
        }
        var place = Window.ToDesktop(pixel);
        _ = XTestFakeMotionEvent(screen, -1, (int)place.X, (int)place.Y, 0);
        Send();
    }

    public void Move(Vector2 pixels)
    {
        // Only whole pixels, and downward.
        owed += pixels with { Y = -pixels.Y };
        int x = (int)owed.X, y = (int)owed.Y;
        owed -= new Vector2(x, y);
        if (x == 0 && y == 0)
            return;
        _ = XTestFakeRelativeMotionEvent(screen, x, y, 0);
        Send();
    }

    public void Turn(float notches)
    {
        const uint Up = 4, Down = 5;
        for (int i = 0; i < MathF.Round(MathF.Abs(notches)); i++)
        {
            Click(notches > 0 ? Up : Down, true);
            Click(notches > 0 ? Up : Down, false);
        }
        Send();
    }

    public void Write(string text)
    {
        foreach (var letter in text.EnumerateRunes())
        {
            var (code, level) = FindLetter(letter.Value);
            if ((level & 1) != 0)
                Strike(CodeOf(Key.LeftShift), true);
            if ((level & 2) != 0)
                Strike(CodeOf(Key.RightAlt), true);
            Strike(code, true);
            Strike(code, false);
            if ((level & 2) != 0)
                Strike(CodeOf(Key.RightAlt), false);
            if ((level & 1) != 0)
                Strike(CodeOf(Key.LeftShift), false);
        }
        Send();
    }

    public void LetGo()
    {
        foreach (var key in held.ToArray())
            Press(key, false);
        Input.Reset();
    }

    void Strike(uint code, bool down) => _ = XTestFakeKeyEvent(screen, code, down ? 1 : 0, 0);

    void Click(uint button, bool down) => _ = XTestFakeButtonEvent(screen, button, down ? 1 : 0, 0);

    /// <summary>Returns when the screen has sent all input to the game.</summary>
    void Send() => _ = XSync(screen, 0);

    /// <summary>Returns the key for a character, and its level: with Shift the second, with the right Alt key the third.</summary>
    (uint Code, int Level) FindLetter(int letter)
    {
        const int LastOfOldSigns = 0xFF, NewSigns = 0x0100_0000, Levels = 4;
        nuint sign = (nuint)(letter <= LastOfOldSigns ? letter : letter + NewSigns);
        uint code = XKeysymToKeycode(screen, sign);
        for (int level = 0; code != 0 && level < Levels; level++)
            if (XkbKeycodeToKeysym(screen, code, 0, level) == sign)
                return (code, level);
        throw new StageException($"no key writes \"{char.ConvertFromUtf32(letter)}\".");
    }

    static uint CodeOf(Key key) => FirstCode + key switch
    {
        >= Key.A when key - Key.A < Codes.Length => Codes[key - Key.A],
        >= Key.LeftControl and <= Key.RightSystem => HeldCodes[key - Key.LeftControl],
        _ => throw new StageException($"this keyboard has no key \"{key}\"."),
    };

    static uint ButtonOf(Key key) => key switch
    {
        Key.MouseLeft => 1,
        Key.MouseMiddle => 2,
        Key.MouseRight => 3,
        Key.MouseBack => 8,
        Key.MouseForward => 9,
        _ => throw new StageException($"no mouse has \"{key}\"."),
    };

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport("libX11.so.6")]
    private static partial int XSync(nint screen, int discard);

    [LibraryImport("libX11.so.6")]
    private static partial byte XKeysymToKeycode(nint screen, nuint sign);

    [LibraryImport("libX11.so.6")]
    private static partial nuint XkbKeycodeToKeysym(nint screen, uint code, int group, int level);

    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeKeyEvent(nint screen, uint code, int down, nuint delay);

    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeButtonEvent(nint screen, uint button, int down, nuint delay);

    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeMotionEvent(nint screen, int number, int x, int y, nuint delay);

    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeRelativeMotionEvent(nint screen, int x, int y, nuint delay);
}
