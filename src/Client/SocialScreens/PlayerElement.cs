using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>A player in a list. All players except guests can be selected.</summary>
public sealed class PlayerElement : Component
{
    QBPlayer? player;

    public required Text Rank { get; set; }

    public required LevelRequirementPanel Badge { get; set; }

    public required Text PlayerName { get; set; }

    public required Text Score { get; set; }

    /// <summary>Shown for members.</summary>
    public required SceneObject MemberUI { get; set; }

    /// <summary>Shown if the player can be selected.</summary>
    public required SceneObject DotsImage { get; set; }

    /// <summary>Shown if the player has sent a friend request.</summary>
    public required SceneObject IncomingFriendRequestRedDot { get; set; }

    public required Button PlayerNameAndScoreButton { get; set; }

    public required Image Background { get; set; }

    /// <summary>Set in lists that can be used with a pointer.</summary>
    public PlayerElementState? State { get; set; }

    /// <summary>Set in lists that can't.</summary>
    public PlayerElementStateHold? Signs { get; set; }

    public void OnPlayerClicked() => FindAbove<PlayerLists>()?.ShowPlayer(player!);

    /// <param name="type">The score that decides the game.</param>
    public void Initialize(QBPlayer shown, int rank, GameStatCounterType type)
    {
        player = shown;
        var own = QBGameControllerBase.LocalPlayer;
        // The player may have joined twice.
        bool isLocal = shown == own, canBePressed = shown.ProfileID != own.ProfileID && !shown.IsTourist;
        var relation = canBePressed ? QBGameControllerBase.Game.Friends.GetFriendByProfileID(shown.ProfileID) : null;
        bool isFriend = relation is { Status: FriendStatus.Accepted },
            asks = QBGameControllerBase.Game.Friends.IsAsked(relation);
        (Rank.Value, PlayerName.Value, PlayerName.Color) =
            ($"{rank}", shown.Name, isFriend ? Styles.GetColor(ColorStyle.FriendGreen) : Look.Text);
        Score.Value = type == GameStatCounterType.None ? "" : WinningConditionControl.MakeIntoScoreText(shown.GetGameStat(type), type);
        MemberUI.SetActive(shown.SubscriptionRules.HasBenefit(SubscriptionBenefit.XPBoost));
        DotsImage.SetActive(canBePressed && !asks);
        IncomingFriendRequestRedDot.SetActive(asks);
        PlayerNameAndScoreButton.Interactable = canBePressed;
        State.OrNull()?.Initialize(shown, relation);
        Signs.OrNull()?.Initialize(shown, relation);
        (Background.Color, Background.EdgeColor, Background.BorderWidth) =
            isLocal ? (Styles.GetColor(ColorStyle.LocalPlayerBackground), Look.Accent, 2)
            : (isFriend && Signs.OrNull() is not null ? Styles.GetColor(ColorStyle.FriendListBackground) : Look.Inset, Color.Clear, 0);
    }

    /// <summary>The level arrives shortly after the player, and can change.</summary>
    protected override void Update()
    {
        if (player is not null)
            Badge.SetLevel(player.Level);
    }
}
