using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>
/// Shows over another player's avatar who he is, how he is and on whose side. It reads all that from the avatar on which it sits, and is
/// there as long as that is.
/// </summary>
public sealed class AvatarUIHandlerRemote : QBComponent
{
    /// <summary>Of a name in its team's colour: so it stands out from the sea, too.</summary>
    const float Whiteness = 0.35f;

    static readonly Color friend = new(0, 1, 0), foe = new(1, 99 / 255f, 71 / 255f);

    QBPlayer? player;
    float iconSteadyFrom;
    bool isHidden;

    public AvatarUIHandlerRemote() => LooksForParent = false;

    public required AvatarPlate Plate { get; set; }

    /// <summary>What marks friends and foes, and what marks foes for players who see through walls.</summary>
    public required Material IconMaterial { get; set; }

    public required Material IconMaterialVisibleThroughWalls { get; set; }

    static QBPlayerContainer Players => QBGameControllerBase.Game.QBPlayerContainer;

    static BoostController Boosts => QBGameControllerBase.LocalPlayer.BoostController;

    protected override void Start()
    {
        // He may have gone in the very moment in which he came.
        if (QBGameControllerBase.WOCM.GetWorldObjectByGoId(Object.Id) is null)
            return;
        FindWorldObjectParent();
        player = Players.GetPlayerUnsafe(WorldObjectParent!.OwnerActorNr);
        player.OnLevelChanged += ShowLevel;
        ShowLevel(player.Level);
        iconSteadyFrom = Plate.Icon.SteadyFrom;
        Plate.Get<SayChatBubbleHandler>()?.Initialize(player.ActorNr);
        Players.OnPlayerListChanged += HandleTeamChange;
        QBGameControllerBase.Game.TeamManager.OnTeamAdded += OnTeamsChange;
        QBGameControllerBase.Game.TeamManager.OnTeamRemoved += OnTeamsChange;
        Boosts.SubscribeToBoostChanged(BoostType.XRayVision, UpdateHealthBarColor);
        ChatCommandManager.UpdateChatCommandCallback(ChatCommand.HideAllUI,
            ChatCommandManager.GetChatCommandCallback(ChatCommand.HideAllUI) + HideUI);
        Plate.HasFrame = player.SubscriptionRules.HasBenefit(SubscriptionBenefit.XPBoost);
        HandleTeamChange();
        if (player.BuildTarget is BuildTarget.Android or BuildTarget.IOS)
            Plate.ShowMobileIcon();
        if (WorldObjectParent is not QBAvatarRemote avatar)
        {
            Plate.SetVisible(true);
            return;
        }
        avatar.MaxHealth.OnChange += _ => Plate.MaxHealth = avatar.MaxHealth.Value;
        avatar.Health.OnChange += _ => Plate.Health = avatar.Health.Value;
        avatar.Shield.OnChange += _ => Plate.Shield = avatar.Shield.Value;
        avatar.SpawnRoleModeTypes.OnChange += _ => OnModeChange(avatar);
        (Plate.MaxHealth, Plate.Health, Plate.Shield) = (avatar.MaxHealth.Value, avatar.Health.Value, avatar.Shield.Value);
        OnModeChange(avatar);
    }

    protected override void OnDestroy()
    {
        if (player is null || !QBGameControllerBase.IsAlive)
            return;
        player.OnLevelChanged -= ShowLevel;
        Players.OnPlayerListChanged -= HandleTeamChange;
        QBGameControllerBase.Game.TeamManager.OnTeamAdded -= OnTeamsChange;
        QBGameControllerBase.Game.TeamManager.OnTeamRemoved -= OnTeamsChange;
        Boosts.UnSubscribeToBoostChanged(BoostType.XRayVision, UpdateHealthBarColor);
        ChatCommandManager.UpdateChatCommandCallback(ChatCommand.HideAllUI,
            ChatCommandManager.GetChatCommandCallback(ChatCommand.HideAllUI) - HideUI);
    }

    /// <summary>Who was hidden by the command is seen again when he begins anew.</summary>
    void OnModeChange(QBAvatar avatar)
    {
        isHidden = avatar.IsInMode(SpawnRoleModeType.Hidden);
        Plate.SetVisible(!isHidden);
        // Who gave up kept his health.
        Plate.Health = avatar.IsInMode(SpawnRoleModeType.Dead) ? 0 : avatar.Health.Value;
    }

    void HideUI() => Plate.SetVisible(false);

    void OnTeamsChange(object? sender, TeamEventArgs change) => HandleTeamChange();

    void ShowLevel(int level) => Plate.Level = level;

    void HandleTeamChange()
    {
        UpdateNameTag();
        UpdateHealthBarColor();
    }

    /// <summary>Names have the colours of their teams where there are several.</summary>
    void UpdateNameTag()
    {
        Plate.Name = player!.Name;
        Plate.NameColor = QBGameControllerBase.Game.TeamManager.TeamCount > 1
            ? Color.Lerp(Styles.GetTeamColor(player.Team, dark: false), Color.White, Whiteness) : Color.White;
    }

    /// <summary>Without teams everybody is a foe, but nobody who builds.</summary>
    void UpdateHealthBarColor()
    {
        bool isFriend = WorldObjectParent is not QBAvatarRemote || QBGameControllerBase.LocalPlayer.IsOnSameTeam(WorldObjectParent);
        Plate.SideColor = isFriend ? friend : foe;
        bool isSeenThroughWalls = !isFriend && Boosts.IsBoostActive(BoostType.XRayVision);
        Plate.Icon.SharedMaterial = isSeenThroughWalls ? IconMaterialVisibleThroughWalls : IconMaterial;
        // Alone on a wall it has to catch the eye.
        Plate.Icon.SteadyFrom = isSeenThroughWalls ? iconSteadyFrom / 2 : iconSteadyFrom;
    }
}
