using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.Chat;

/// <summary>Shows the number of players, opens and closes the player lists, and marks new friend requests with a dot.</summary>
public sealed class PlayerListButton : Component
{
    QBNetworkGame? game;

    /// <summary>Whose requests the player has seen already: by the numbers of the friendships.</summary>
    readonly HashSet<int> seen = [];

    public required Text PlayersCount { get; set; }

    /// <summary>In the colour of the player's team.</summary>
    public required Image Icon { get; set; }

    /// <summary>The dot.</summary>
    public required SceneObject Notification { get; set; }

    /// <summary>During play a key does what the button does otherwise.</summary>
    public required SceneObject KeyHint { get; set; }

    /// <summary>Opens the lists, or closes them.</summary>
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
        Icon.Color = players.LocalPlayerOrNone is { } own ? Styles.GetTeamTextColor(own.Team) : Look.Text;
        // Whoever withdraws his request and asks anew is seen anew.
        seen.IntersectWith(game.Friends.Pending.Keys);
        Notification.SetActive(game.Friends.Pending.Values.Any(
            request => request.Status == FriendStatus.Pending && !seen.Contains(request.FriendID)
            && players.Values.Any(player => player.ProfileID == request.ProfileID)));
    }
}

/// <summary>
/// Shows the lists of players as long as their key is held, beside which the game goes on, and for a moment how the player stands
/// himself. Sits at the root of a mode's screens.
/// </summary>
public sealed class PlayerListHoldHotkey : Component
{
    SceneObject? shown;

    /// <summary>With <see cref="PlayerLists"/>.</summary>
    public required SceneObject PlayerListsTemplate { get; set; }

    /// <summary>With a <see cref="PlayerStatusPopup"/>.</summary>
    public required SceneObject PlayerStatusTemplate { get; set; }

    protected override void Update()
    {
        // Where keys choose, this one goes from button to button.
        bool isHeld = !Interface.KeysChoose && !QBInputWrapper.IsShortcutKeysSuppressed
            && QBInputWrapper.GetBooleanControl(PavuroControls.ShowPlayerWindow);
        if (isHeld == (shown != null))
            return;
        var stack = FindAbove<IUIStack>();
        if (!isHeld)
        {
            stack?.Close(shown.OrNone());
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
        FindAbove<IUIStack>()?.Close(shown.OrNone());
        shown = null;
    }
}
