using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>
/// The chat for keyboard and mouse. In the lobby, it is always visible. During play and while building, a key opens the input field, and
/// the chat fades out if there are no new messages for a while.
/// </summary>
public sealed class ChatControllerUGUI : ChatConsole
{
    const float FadeTime = 1;

    /// <summary>Seconds without a change after which the player is no longer typing.</summary>
    const float TypingPause = 2;

    /// <summary>The opacity at the soft end of the background. Long lines must be readable in front of bright terrain.</summary>
    const float SoftEnd = 0.6f;

    IShortcutKeyRegister? keys;
    double startTime, typedAt;
    bool? wasInLobby;

    /// <summary>The text in the last frame, and before the last key press.</summary>
    string lastText = "", textBeforeKey = "";

    /// <summary>Whether the input field is only still open because the round began in the middle of a word.</summary>
    bool isFinishing;

    /// <summary>Whether there are messages that the player hasn't seen.</summary>
    bool hasNews = true;

    public required CanvasGroup Group { get; set; }

    /// <summary>Behind the lines. Has a soft end above the world.</summary>
    public required GradientEffectHorizontal Background { get; set; }

    /// <summary>The positions of the lower edge during play and in the lobby.</summary>
    public (float InGame, float InLobby) Heights { get; set; }

    /// <summary>An element below the chat during play. If it grows, the chat moves up.</summary>
    public Rect? Below { get; set; }

    /// <summary>Seconds without new messages or typing after which the chat fades out.</summary>
    public float TimeBeforeFade { get; set; } = 10;

    /// <summary>While building, the cursor is free, so the input field can always be clicked.</summary>
    public bool IsForBuilding { get; set; }

    /// <summary>Whether a bar has interrupted the game and the player can write, but hasn't selected a button with the keyboard.</summary>
    bool IsBesideBar => FindAbove<IUIStack>() is UIStack { CanWriteBesideBar: true } && Interface.Selected == null;

    /// <summary>
    /// Whether the poster with the winner is shown. It suppresses shortcuts, but players congratulate each other at this moment.
    /// </summary>
    bool IsBesidePoster => FindAbove<UIStack>() is { } stack && !stack.IsUIElementBlocked(Object)
        && stack.Object.GetBelow<WinningConditionDebriefing>().OrNull() is { IsShown: true };

    /// <summary>Whether the player is clicking a button beside the input field. That takes the focus from the field.</summary>
    static bool IsClickingButton => (Input.IsHeld(Key.MouseLeft) || Input.WentUp(Key.MouseLeft))
        && Interface.UnderPointer?.FindAbove<SendMessageControl>() is not null;

    bool IsInLobby => !IsForBuilding && QBGameControllerBase.PlayModeUI is { InLobbyState: true };

    void ChatHotkeyPressed()
    {
        // In menus, Return presses buttons. Just after entering the world, players may have pressed it once too often. The buttons of bars
        // have a key of their own.
        if (Input.WentDown(Key.Return) && !IsBesideBar
            && (QBInputWrapper.IsInGameInputSuppressed || MainCameraManager.Instance.IsEnteringWorld))
            return;
        Open();
    }

    void Open()
    {
        startTime = Time.Real;
        InviteGuest();
        if (QBGameControllerBase.IsTouristSession)
            return;
        ShowInputArea(true);
        InputField.Activate();
        Input.FeedText(Input.WrittenAfter(Key.T, Key.Return));
        // Otherwise, other controls would react to the next keys until the input field reports its focus.
        QBInputWrapper.SuppressAllInput();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        InputField.Changed += _ => typedAt = Time.Real;
        InputField.EndedEdit += _ =>
        {
            // The player has canceled the message. The next one would begin with it.
            if (Input.WentDown(Key.Escape))
                InputField.SetQuietly("");
        };
        Lines.Changed += () => (startTime, hasNews) = (Time.Real, true);
    }

    protected override void Start()
    {
        keys = FindAbove<IShortcutKeyRegister>();
        keys?.RegisterShortcutKey(PavuroControls.ShowChat, KeyState.Down, ChatHotkeyPressed);
    }

    protected override void OnEnable()
    {
        wasInLobby = null;
        // Hidden until the next update, which comes one frame late if a key has started a playtest.
        Group.Alpha = 0;
        // The chat would otherwise reappear above the world after each closed window and each death, and receive clicks and keys.
        if (hasNews)
            startTime = Time.Real;
    }

    protected override void OnDisable() => hasNews = false;

    protected override void Update()
    {
        if (QBInputWrapper.IsShortcutKeysSuppressed && QBInputWrapper.GetBooleanControlDown(PavuroControls.ShowChat) && IsBesidePoster)
            Open();
        if (Input.AnyKeyWentDown)
            textBeforeKey = lastText;
        lastText = InputField.Value;
        if (wasInLobby != IsInLobby)
            OnLobbyStateChange(IsInLobby);
        isFinishing &= InputField.IsFocused;
        if (isFinishing && QBInputWrapper.IsDirectionHeld)
        {
            // The player wants to walk, and the key's letters aren't part of the message.
            InputField.Value = textBeforeKey;
            InputField.Deactivate();
        }
        if (IsInLobby || InputField.IsFocused)
            startTime = Time.Real;
        else if (!IsForBuilding && InputAreaRoot.ActiveSelf && !IsClickingButton)
            ShowInputArea(false);
        if (!IsInLobby && Below.OrNull() is { } below)
            Rect.AnchoredPosition = Rect.AnchoredPosition with
            {
                Y = MathF.Max(Heights.InGame, below.AnchoredPosition.Y + below.Height + Look.Medium),
            };
        bool hasContent = Lines.Rect.Height > 0 || InputAreaRoot.ActiveSelf || InputAreaDeactivated.ActiveSelf;
        Group.Alpha = hasContent ? 1 - Math.Clamp((float)(Time.Real - startTime - TimeBeforeFade) / FadeTime, 0, 1) : 0;
        Group.BlocksPointer = Group.Alpha > 0;
    }

    protected override void OnSent(bool hasWritten)
    {
        // In the lobby, the input field stays active until the player sends an empty line.
        if (IsInLobby && hasWritten)
            InputField.Activate();
        else
            InputField.Deactivate();
    }

    void OnLobbyStateChange(bool isInLobby)
    {
        if (!IsForBuilding && wasInLobby is not null)
            startTime = Time.Real;
        // Hidden fields lose the focus, so the player has opened this one in the frame in which the chat has reappeared.
        bool isNew = wasInLobby is null && InputField.IsFocused;
        wasInLobby = isInLobby;
        // The next round may begin in the middle of a word, or while the player is in another window. The rest must not control the avatar.
        bool isTyping = !isNew && InputField.IsFocused
            && (!Input.HasFocus || InputField.Value.Length > 0 && Time.Real - typedAt < TypingPause);
        if (!isTyping && !isNew)
            InputField.Deactivate();
        isFinishing = isTyping && !isInLobby;
        ShowInputArea(isInLobby || IsForBuilding || isTyping || isNew);
        Rect.AnchoredPosition = Rect.AnchoredPosition with { Y = isInLobby ? Heights.InLobby : Heights.InGame };
        Background.Right = Background.Left.WithAlpha(Background.Left.A * (isInLobby || IsForBuilding ? 1 : SoftEnd));
        Lines.ShowNewest();
    }
}
