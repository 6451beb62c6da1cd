namespace Pavuro.Game;

/// <summary>What the command line asks for.</summary>
sealed record StartOptions
{
    /// <summary>A scene to open by name instead of the game.</summary>
    public string? Scene { get; private set; }

    /// <summary>A written script that plays in place of a person; the game then runs off screen.</summary>
    public string? Script { get; private set; }

    /// <summary>Where pictures go.</summary>
    public string Out { get; private set; } = "out";

    public int Width { get; private set; } = 1280;

    public int Height { get; private set; } = 720;

    public bool OffScreen { get; private set; }

    /// <summary>What was wrong with the arguments.</summary>
    public string? Problem { get; private set; }

    public static StartOptions Read(string[] arguments)
    {
        var options = new StartOptions();
        for (int i = 0; i < arguments.Length && options.Problem is null; i++)
        {
            string name = arguments[i];
            if (name == "--offscreen")
            {
                options.OffScreen = true;
                continue;
            }
            if (i + 1 == arguments.Length)
            {
                options.Problem = $"\"{name}\" needs a value, or isn't known.";
                break;
            }
            string value = arguments[++i];
            switch (name)
            {
                case "scene":
                    options.Scene = value;
                    break;
                case "--script":
                    options.Script = value;
                    options.OffScreen = true;
                    break;
                case "--out":
                    options.Out = value;
                    break;
                case "--size":
                    string[] sides = value.Split('x');
                    if (sides.Length == 2 && int.TryParse(sides[0], out int width) && int.TryParse(sides[1], out int height)
                        && width is >= 64 and <= 8192 && height is >= 64 and <= 8192)
                        (options.Width, options.Height) = (width, height);
                    else
                        options.Problem = $"\"{value}\" is no size: write it as 1280x720.";
                    break;
                default:
                    options.Problem = $"\"{name}\" isn't known.";
                    break;
            }
        }
        return options;
    }
}
