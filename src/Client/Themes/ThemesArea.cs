/*
 * Finds the scene's water and sky managers at the start, then passes join, setup, entry and round
 * events on to the theme repository, the shared WorldDay and the sky.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Themes;

/// <summary>Sky, water and gravity.</summary>
public sealed class ThemesArea : GameArea
{
    public WaterPlaneManager? WaterPlaneManager { get; private set; }

    public SkyboxManager? SkyboxManager { get; private set; }

    public override void Start(QBGameControllerBase root)
    {
        root.Object.Get<ThemeRepository>()?.Initialize();
        WaterPlaneManager = Scenes.FindFirst<WaterPlaneManager>();
        SkyboxManager = Scenes.FindFirst<SkyboxManager>();
    }

    public override void OnJoined(JoinAnswer answer) => ThemeRepository.Instance.OrNone()?.ThemesEnabled = answer.ThemesEnabled;

    public override void OnSetup(ModeSetup setup) => WorldDay.Present.Join(setup.DayStart, setup.DayStartTime);

    public override void OnEntered() => SkyboxManager.OrNone()?.Begin();

    public override void OnRound(QBGameStateType state)
    {
        // Other states leave the day running. The round's own start time is used, not the moment
        // this call arrives.
        if (state == QBGameStateType.Round)
            WorldDay.Present.Begin(Game.NetworkGameStateListener.StartTime);
    }
}
