using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>The screens of each mode, and the ways between them.</summary>
public sealed class FlowArea : GameArea
{
    /// <summary>The root of the present mode's screens, or none any more.</summary>
    public ModeControllerBase? ModeController { get; set; }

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

    public override void OnEntered() => ModeController.OrNone()?.Initialize();

    public override void Update()
    {
        if (QBGameControllerBase.JoinState == QBJoinState.Playing)
            AwayMonitor.Update();
    }

    public override void Reset() => AwayMonitor.Destroy();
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
