using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>Shows the number of players, opens and closes the player lists, and marks new friend requests with a dot.</summary>
public sealed class PlayerListButton : Component
{
    QBNetworkGame? game;

    /// <summary>The ids of friend requests that the player has already seen.</summary>
    readonly HashSet<int> seen = [];

    public required Text PlayersCount { get; set; }

    /// <summary>Has the color of the player's team.</summary>
    public required Image Icon { get; set; }

    /// <summary>The dot.</summary>
    public required SceneObject Notification { get; set; }

    /// <summary>Shown during play, when a key replaces the button.</summary>
    public required SceneObject KeyHint { get; set; }

    /// <summary>Opens or closes the lists.</summary>
    public void CreatePlayerList()
    {
        seen.UnionWith(game!.Friends.Pending.Keys);
        UpdateButton();
        FindAbove<SharedWindows>()?.Open<PlayerLists>();
    }

    protected override void OnEnable()
    {
        game = QBGameControllerBase.Game;
        game.QBPlayerContainer.OnPlayerListChanged += UpdateButton;
        game.TeamManager.OnTeamsUpdated += UpdateButton;
        game.Friends.OnFriendListUpdated += UpdateButton;
        UpdateButton();
    }

    protected override void OnDisable()
    {
        game!.QBPlayerContainer.OnPlayerListChanged -= UpdateButton;
        game!.TeamManager.OnTeamsUpdated -= UpdateButton;
        game!.Friends.OnFriendListUpdated -= UpdateButton;
    }

    protected override void Update() => KeyHint.SetActive(Input.CursorLocked);

    void UpdateButton()
    {
        var players = game!.QBPlayerContainer;
        PlayersCount.Value = $"{players.Count}";
        Icon.Color = players.LocalPlayerOrNull is { } own ? Styles.GetTeamTextColor(own.Team) : Look.Text;
        // A request that was withdrawn and sent again counts as new.
        seen.IntersectWith(game.Friends.Pending.Keys);
        Notification.SetActive(game.Friends.Pending.Values.Any(
            request => request.Status == FriendStatus.Pending && !seen.Contains(request.FriendID)
            && players.Values.Any(player => player.ProfileID == request.ProfileID)));
    }
}

/// <summary>
/// Shows the player lists while their key is held, without interrupting the game. Also shows the player's own progress for a moment. Part
/// of the root of a mode's screens.
/// </summary>
public sealed class PlayerListHoldHotkey : Component
{
    SceneObject? shown;

    /// <summary>With <see cref="PlayerLists"/>.</summary>
    public required SceneObject PlayerListsTemplate { get; set; }

    /// <summary>Has a <see cref="PlayerStatusPopup"/> component.</summary>
    public required SceneObject PlayerStatusTemplate { get; set; }

    protected override void Update()
    {
        // In menus, the same key moves the focus.
        bool isHeld = !QBInputWrapper.IsInGameInputSuppressed && !QBInputWrapper.IsShortcutKeysSuppressed
            && QBInputWrapper.GetBooleanControl(PavuroControls.ShowPlayerWindow);
        if (isHeld == (shown != null))
            return;
        var stack = FindAbove<IUIStack>();
        if (!isHeld)
        {
            stack?.Close(shown.OrNull());
            shown = null;
            return;
        }
        stack?.Push(shown = PlayerListsTemplate.Copy(), UIPushOption.None, null, UIGroupFlags.InventoryUI);
        if (QBGameControllerBase.IsTouristSession || QBGameControllerBase.LocalPlayer.XPProgressData is not { } progress)
            return;
        var status = PlayerStatusTemplate.Copy();
        stack?.Push(status, UIPushOption.None, null, UIGroupFlags.Effect, opener: shown);
        status.Get<PlayerStatusPopup>()!.Initialize(progress);
    }

    protected override void OnDisable()
    {
        FindAbove<IUIStack>()?.Close(shown.OrNull());
        shown = null;
    }
}
