using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Chat;

/// <summary>
/// The chat for keyboard and mouse. During play and while building a key opens its line, and it fades when nobody has said anything for a
/// while; in the lobby it is always there.
/// </summary>
public sealed class ChatControllerUGUI : ChatConsole
{
    const float TimeBeforeFade = 10, FadeTime = 1;

    /// <summary>How much of the background is left at its soft end: long lines are read before sand and snow, too.</summary>
    const float SoftEnd = 0.6f;

    IShortcutKeyRegister? keys;
    double startTime;
    bool? wasInLobby;

    /// <summary>There is something that the player hasn't seen.</summary>
    bool hasNews = true;

    public required CanvasGroup Group { get; set; }

    /// <summary>Behind the lines. Over the world it ends softly.</summary>
    public required GradientEffectHorizontal Background { get; set; }

    /// <summary>Where its lower edge stands over the world, and where in the lobby.</summary>
    public (float InGame, float InLobby) Heights { get; set; }

    /// <summary>Lies below it during play, and may grow: then it moves up.</summary>
    public Rect? Below { get; set; }

    /// <summary>The cursor is free while building: the line can always be clicked.</summary>
    public bool IsForBuilding { get; set; }

    bool IsInLobby => !IsForBuilding && QBGameControllerBase.PlayModeUI is { InLobbyState: true };

    void ChatHotkeyPressed()
    {
        // With a free cursor Return presses buttons, and puts down what is being placed.
        if (!Input.CursorLocked && Input.WentDown(Key.Return))
            return;
        // Whoever comes into the world by that key may have pressed it once too often.
        if (MainCameraManager.Instance.IsInTransition && Input.WentDown(Key.Return))
            return;
        startTime = Time.Real;
        InviteGuest();
        if (QBGameControllerBase.IsTouristSession)
            return;
        ShowInputArea(true);
        InputField.Activate();
        Input.FeedText(Input.WrittenAfter(Key.T));
        // What others would do with the next keys before the field says that it's written in.
        QBInputWrapper.SuppressAllInput();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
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
        // After each window it would lie over what a builder works on, and take his clicks and letters.
        if (!IsForBuilding || hasNews)
            startTime = Time.Real;
    }

    protected override void OnDisable() => hasNews = false;

    protected override void Update()
    {
        if (wasInLobby != IsInLobby)
            OnLobbyStateChange(IsInLobby);
        if (IsInLobby || InputField.IsFocused)
            startTime = Time.Real;
        else if (!IsForBuilding && InputAreaRoot.ActiveSelf)
            ShowInputArea(false);
        if (!IsInLobby && Below.OrNone() is { } below)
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
        // In the lobby one talks on, and an empty line ends it.
        if (IsInLobby && hasWritten)
            InputField.Activate();
        else
            InputField.Deactivate();
    }

    void OnLobbyStateChange(bool isInLobby)
    {
        wasInLobby = isInLobby;
        InputField.Deactivate();
        ShowInputArea(isInLobby || IsForBuilding);
        Rect.AnchoredPosition = Rect.AnchoredPosition with { Y = isInLobby ? Heights.InLobby : Heights.InGame };
        Background.Right = Background.Left.WithAlpha(Background.Left.A * (isInLobby || IsForBuilding ? 1 : SoftEnd));
        if (!IsForBuilding)
            startTime = Time.Real;
        Lines.ShowNewest();
    }
}
