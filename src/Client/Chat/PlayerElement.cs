/*
 * Fills one row of a player list from a player, his rank and the kind of score. Initialize looks
 * up the friendship once and hands it to State and Signs, where the row has them, so that they
 * agree with the name's colour and the dots. It has to run before a press, because OnPlayerClicked
 * passes on the player kept there. Nothing here listens for changes: a new friendship or score
 * shows only when Initialize runs again.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.Chat;

/// <summary>Somebody in a list of players. Others than guests can be pressed.</summary>
public sealed class PlayerElement : Component
{
    QBPlayer? player;

    public required Text Rank { get; set; }

    public required LevelRequirementPanel Badge { get; set; }

    public required Text PlayerName { get; set; }

    public required Text Score { get; set; }

    /// <summary>For members.</summary>
    public required SceneObject MemberUI { get; set; }

    /// <summary>There is more to do with him.</summary>
    public required SceneObject DotsImage { get; set; }

    /// <summary>He asks for friendship.</summary>
    public required SceneObject IncomingFriendRequestRedDot { get; set; }

    public required Button PlayerNameAndScoreButton { get; set; }

    public required Image Background { get; set; }

    /// <summary>Where the list can be pointed at.</summary>
    public PlayerElementState? State { get; set; }

    /// <summary>Where it can't.</summary>
    public PlayerElementStateHold? Signs { get; set; }

    public void OnPlayerClicked() => FindAbove<PlayerLists>()?.ShowPlayer(player!);

    /// <param name="type">What the world is played for.</param>
    public void Initialize(QBPlayer shown, int rank, GameStatCounterType type)
    {
        player = shown;
        bool isLocal = shown == QBGameControllerBase.LocalPlayer, canBePressed = !isLocal && !shown.IsTourist;
        // Stays null for the player himself and for guests, so their names are never green; null
        // also means that there is no friendship yet.
        var relation = canBePressed ? QBGameControllerBase.Game.Friends.GetFriendByProfileID(shown.ProfileID) : null;
        bool isFriend = relation is { Status: FriendStatus.Accepted },
            asks = QBGameControllerBase.Game.Friends.IsAsked(relation);
        (Rank.Value, PlayerName.Value, PlayerName.Color) =
            ($"{rank}", shown.Name, isFriend ? Styles.GetColor(ColorStyle.FriendGreen) : Look.Text);
        Badge.SetLevel(shown.Level);
        // Without a counter the score is left empty, not 0.
        Score.Value = type == GameStatCounterType.None ? "" : WinningConditionControl.MakeIntoScoreText(shown.GetGameStat(type), type);
        MemberUI.SetActive(shown.SubscriptionRules.HasBenefit(SubscriptionBenefit.XPBoost));
        // Either the dots or the red dot, not both: who asks can still be pressed, but shows only
        // the red one.
        DotsImage.SetActive(canBePressed && !asks);
        IncomingFriendRequestRedDot.SetActive(asks);
        PlayerNameAndScoreButton.Interactable = canBePressed;
        State.OrNone()?.Initialize(shown, relation);
        // Only rows with signs tint friends below; the player's own row keeps its accent edge.
        Signs.OrNone()?.Initialize(shown, relation);
        (Background.Color, Background.EdgeColor, Background.BorderWidth) =
            isLocal ? (Styles.GetColor(ColorStyle.LocalPlayerBackground), Look.Accent, 2)
            : (isFriend && Signs.OrNone() is not null ? Styles.GetColor(ColorStyle.FriendListBackground) : Look.Inset, Color.Clear, 0);
    }
}
