using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The screens of each mode, and the ways between them.</summary>
public sealed class FlowArea : GameArea
{
    ModeControllerBase? modeController;

    public IAdManager AdManager { get; } = new DummyAdManager();

    public OrvySettings? OrvySettings { get; private set; }

    public ElitePromotionSettings? EliteSettings { get; private set; }

    public override void OnJoined(JoinAnswer answer)
    {
        AwayMonitor.Initialize(QBGameControllerBase.GameMode);
        OrvySettings = new(answer.GuestPromotionInterval, answer.GuestPromotionAddress, answer.GuestPromotionRedirects);
        EliteSettings = new(answer.ElitePromotionEnabled, answer.ElitePromotionInterval);
        AdManager.InitializeAdConfigSettings(new(Game.EmbeddedSiteConfigData, answer.AdTimeoutCounts, answer.AdTimeout, answer.AdPause));
    }

    public override void OnEntered() => modeController.OrNone()?.Initialize();

    public override void Update()
    {
        if (QBGameControllerBase.JoinState == QBJoinState.Playing)
            AwayMonitor.Update();
    }

    public override void OnQuit() => (QBGameControllerBase.PlayModeUI as Component).OrNone()?.Object.SetActive(false);

    /// <summary>The root of the present mode's screens, or none any more.</summary>
    internal static void Register(ModeControllerBase? controller)
    {
        if (!QBGameControllerBase.IsAlive)
            return;
        QBGameControllerBase.Area<FlowArea>().modeController = controller;
        // They may be built anew while the game runs.
        if (QBGameControllerBase.IsInitialized)
            controller.OrNone()?.Initialize();
    }
}

/// <summary>How everybody reaches what the modes' screens share.</summary>
public static class FlowAccess
{
    extension(QBGameControllerBase)
    {
        /// <summary>Null without a game.</summary>
        public static IAdManager? AdManager => QBGameControllerBase.IsAlive ? QBGameControllerBase.Area<FlowArea>().AdManager : null;
    }

    extension(QBNetworkGame game)
    {
        // These are null before the client has joined.

        public OrvySettings? OrvySettings => QBGameControllerBase.Area<FlowArea>().OrvySettings;

        public ElitePromotionSettings? EliteSettings => QBGameControllerBase.Area<FlowArea>().EliteSettings;
    }
}

/// <summary>Invites guests over to the sister site.</summary>
/// <param name="Frequency">In percent.</param>
public sealed record OrvySettings(int Frequency, string Url, bool Redirect);

/// <summary>Invites players to subscribe.</summary>
/// <param name="Interval">In seconds.</param>
public sealed record ElitePromotionSettings(bool Enabled, int Interval);
