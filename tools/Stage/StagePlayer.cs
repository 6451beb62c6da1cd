using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using Pavuro.Engine;
using Pavuro.Game;

namespace Pavuro.Stage;

/// <summary>Runs the game in this process, and plays one or several scripts in it.</summary>
sealed class StagePlayer : IGameScript
{
    readonly bool playsOn;
    StageTurn turn;
    StageScript script;

    StagePlayer(StageTurn turn, bool playsOn)
    {
        this.playsOn = playsOn;
        Begin(turn);
    }

    public bool JoinsGame => StageRunner.JoinsGame(turn.Script);

    public bool HasEnded => script.HasEnded;

    public string? Failure => script.Failure;

    /// <param name="arguments">
    /// The script, the folder of its server, <c>--more</c> to wait for further scripts on standard input, and options of the game.
    /// </param>
    /// <returns>The exit code of the game.</returns>
    internal static int Play(string[] arguments)
    {
        List<string> options = [.. arguments];
        bool playsOn = options.Remove("--more");
        if (options.Remove(StageRunner.InWindow))
            StageSteps.Hands = new SystemInput();
        else
            options.Add("--offscreen");
        if (StageRunner.TakeOut(options, "--gpu") is { } gpu)
            GraphicsDevice.SimulatesGpu = gpu != "no";
        string file = StageRunner.TakeOut(options, "--script")!, pictures = StageRunner.TakeOut(options, "--out") ?? "out";
        string serverFolder = options[options.IndexOf("--server") + 1];
        IGameScript.Current = new StagePlayer(new(file, pictures, serverFolder, Process.GetCurrentProcess().StartTime.ToUniversalTime()),
            playsOn);
        return AppDomain.CurrentDomain.ExecuteAssemblyByName(typeof(IGameScript).Assembly.GetName(), [.. options]);
    }

    public void Start(GameLauncher launcher)
    {
        if (GameSteps.Launcher is null)
            RegisterSteps();
        GameSteps.Launcher = launcher;
    }

    public void Step() => script.Step();

    public string? TakeNext()
    {
        if (!playsOn || StageTurn.Next() is not { } next)
            return null;
        Begin(next);
        return next.ServerFolder;
    }

    static void RegisterSteps()
    {
        GameSteps.Register();
        WorldSteps.Register();
        EditorSteps.Register();
        CubeSteps.Register();
        LogicSteps.Register();
        NpcSteps.Register();
        SkySteps.Register();
        ScreenSteps.Register();
        RandomPlaySteps.Register();
        MonkeyTestSteps.Register();
        FrameWatch.Register();
    }

    [MemberNotNull(nameof(turn), nameof(script))]
    void Begin(StageTurn next)
    {
        turn = next;
        // Several players share one computer, and each needs their own preferences.
        Folders.Use(Path.Combine(next.ServerFolder, "players", Guid.NewGuid().ToString("N")));
        script = new(next.Script, next.Out, next.Since);
    }
}
