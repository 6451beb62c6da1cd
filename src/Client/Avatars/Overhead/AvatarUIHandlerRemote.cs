using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>
/// Shows another player's name, state and team above the avatar. Reads everything from the avatar that it is attached to.
/// </summary>
public sealed class AvatarUIHandlerRemote : QBComponent
{
    /// <summary>Amount of white in names with a team color, to keep them readable in front of the sea.</summary>
    const float Whiteness = 0.35f;

    static readonly Color friend = new(0, 1, 0), foe = new(1, 99 / 255f, 71 / 255f);

    QBPlayer? player;
    float iconSteadyFrom;
    bool isHidden;

    public AvatarUIHandlerRemote() => LooksForParent = false;

    public required AvatarNameplate Plate { get; set; }

    /// <summary>Materials of the icon, for normal use and for opponents of players who can see through walls.</summary>
    public required Material IconMaterial { get; set; }

    public required Material IconMaterialVisibleThroughWalls { get; set; }

    static QBPlayerContainer Players => QBGameControllerBase.Game.QBPlayerContainer;

    static BoostController Boosts => QBGameControllerBase.LocalPlayer.BoostController;

    protected override void Start()
    {
        // The player may have left immediately after joining.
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

    /// <summary>Nameplates hidden by the chat command are shown again after a respawn.</summary>
    void OnModeChange(QBAvatar avatar)
    {
        isHidden = avatar.IsInMode(SpawnRoleModeType.Hidden);
        Plate.SetVisible(!isHidden);
        // Players who restart keep their health value although they are dead.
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

    /// <summary>Names have team colors if there are several teams.</summary>
    void UpdateNameTag()
    {
        Plate.Name = player!.Name;
        Plate.NameColor = QBGameControllerBase.Game.TeamManager.TeamCount > 1
            ? Color.Lerp(Styles.GetTeamColor(player.Team, dark: false), Color.White, Whiteness) : Color.White;
    }

    /// <summary>Without teams, all players are opponents, but builders aren't.</summary>
    void UpdateHealthBarColor()
    {
        bool isFriend = WorldObjectParent is not QBAvatarRemote || QBGameControllerBase.LocalPlayer.IsOnSameTeam(WorldObjectParent);
        Plate.SideColor = isFriend ? friend : foe;
        bool isSeenThroughWalls = !isFriend && Boosts.IsBoostActive(BoostType.XRayVision);
        Plate.Icon.SharedMaterial = isSeenThroughWalls ? IconMaterialVisibleThroughWalls : IconMaterial;
        // The icon must stand out on its own in front of a wall.
        Plate.Icon.SteadyFrom = isSeenThroughWalls ? iconSteadyFrom / 2 : iconSteadyFrom;
    }
}
