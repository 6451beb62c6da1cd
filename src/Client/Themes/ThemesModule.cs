/*
 * Ties themes to the course of a game: Start initializes the repository and finds the scene's
 * managers, which ThemesAccess hands out, and the later callbacks set the theme switch, the shared
 * WorldDay and the sky.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Themes;

/// <summary>Handles sky, water and gravity.</summary>
public sealed class ThemesModule : GameModule
{
    public WaterPlaneManager? WaterPlaneManager { get; private set; }

    public SkyboxManager? SkyboxManager { get; private set; }

    public override void Start(QBGameControllerBase root)
    {
        root.Object.Get<ThemeRepository>()?.Initialize();
        WaterPlaneManager = Scenes.FindFirst<WaterPlaneManager>();
        SkyboxManager = Scenes.FindFirst<SkyboxManager>();
    }

    public override void OnJoined(JoinAnswer answer) => ThemeRepository.Instance.OrNull()?.ThemesEnabled = answer.ThemesEnabled;

    public override void OnSetup(ModeSetup setup)
    {
        // Join needs both values, so one alone isn't enough. Without them, a round with a known
        // start sets the day, and if that is missing too, WorldDay keeps its current start.
        if (setup is { DayStart: { } start, DayStartTime: { } startTime })
            WorldDay.Present.Join(start, startTime);
        else if (setup is { RoundState: not (null or QBGameStateType.None), RoundStart: { } roundStart })
            // All players know when the round started, so they see the same time of day.
            WorldDay.Present.Begin(roundStart);
    }

    public override void OnEntered() => SkyboxManager.OrNull()?.Begin();

    public override void OnRound(QBGameStateType state)
    {
        if (state == QBGameStateType.Round)
            WorldDay.Present.Begin(Game.NetworkGameStateListener.StartTime);
    }
}
