/*
 * Builds the chat in two forms, Console for the desktop and TouchConsole for fingers, as well as
 * the speech bubbles and two chat notices. Both forms combine the same parts, Lines, InputArea and
 * GuestArea, and differ in the controller that gets them, in their placement and in the scroll
 * bar. Messages do not pass through this class during play; only Talk sends some to the ChatLog,
 * so that the samples have something to show.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.SocialScreens;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The chat: messages at the left edge, and a text field.</summary>
static class ChatScreens
{
    const float Width = 512, LineHeight = 30, LineIndent = 20, FieldHeight = 52;

    /// <summary>Above the meters, and above the builders' bar with the hints on top of it.</summary>
    const float OverMeters = 260, OverTools = 204;

    /// <summary>
    /// Lines and InputArea both use it, so the channel name above the keyboard focus and the lines
    /// of that channel have the same colour.
    /// </summary>
    static readonly Color say = "#8FD3FF";

    /// <summary>
    /// The consoles are built inside the lambdas, so only when a sample is shown, and anew each
    /// time it comes round.
    /// </summary>
    internal static IEnumerable<Sample> Samples =>
    [
        new("Chat", show => Talk(show, Console(forBuilding: true))),
        new("Chat for fingers", show => Talk(show, TouchConsole())),
    ];

    internal static void AddTo(NotificationSlots notices)
    {
        notices.News.Add(
            Notice.Card("RegisterToChat", new TouristRegisterNotification { Type = NotificationType.RegisterToChat }, Pieces.Icon("chat"),
                new Label("Text") { Text = GuestText, TextSize = TextLook.Caption.Size, MaxWidth = 380 }),
            show => show.Post(NotificationType.RegisterToChat));
        notices.News.Add(FriendRequest(), static show =>
        {
            const int Request = 1, Asker = 77;
            var friends = QBGameControllerBase.Game.Friends;
            // The pending request has to exist before the notice is posted, as the notice refers
            // to it by the same id, 1. The name contains markup to test how it is displayed.
            friends.AddFriend(Request, Asker, QBGameControllerBase.LocalPlayer.ProfileID, FriendStatus.Pending);
            show.Post(NotificationType.FriendRequest, (NotificationKey.Text, "<b>Max</b> & <color=#FF0000>Co"),
                (NotificationKey.FriendId, Request));
        });
    }

    /// <summary>If there is a cursor, a click accepts.</summary>
    static Row FriendRequest()
    {
        var (text, key) = (Notice.Text(), Pieces.KeyCap(KeyNames.Of(PavuroControls.NotificationAcceptFriendshipRequest)));
        var card = Notice.Card("FriendRequest",
            new FriendRequestNotification { Type = NotificationType.FriendRequest, Text = text, KeyHint = key }, key,
            Pieces.Icon("friend-add", Look.Confirm), text);
        // The image must receive the pointer, or the button added below would get no clicks. The
        // green edge marks the card as clickable.
        var image = card.Get<Image>()!;
        (image.EdgeColor, image.BorderWidth, image.ReceivesPointer) = (Look.Confirm, 2, true);
        // The handler captures nothing and looks for the notification on the clicked object. It
        // therefore also works on a copy of this card, where a captured reference would still
        // point to the template.
        card.Add(new Button { OnClick = static clicked => clicked.Get<FriendRequestNotification>()?.AcceptFriendship() });
        return card;
    }

    /// <summary>
    /// By gettext convention, N_ only marks the text for translation, and translating it is left to
    /// a later step.
    /// </summary>
    static string GuestText => TM.N_("Guests can read the chat. You need an account to write.");

    /// <param name="below">An element below the chat that may grow during play, up to the chat.</param>
    internal static Column Console(bool forBuilding = false, Rect? below = null)
    {
        // Eight lines of 30 make the limit 240; longer chats scroll.
        var (lines, group, background) = (Lines(8 * LineHeight), new CanvasGroup(), new GradientEffectHorizontal { Left = Look.Panel });
        var (input, guest) = (InputArea(), GuestArea());
        // The chat starts 260 above the bottom. Heights gives the controller two values to choose
        // from: 204 twice for building, otherwise 260 and Look.Huge.
        return new("Chat")
        {
            Anchor = Anchor.BottomLeft, Position = new(Look.Large, OverMeters), Width = Width, Spacing = Look.Small, Stretch = true,
            Padding = new(Look.Medium, Look.Small),
            Components =
            {
                group, new Image { Radius = Look.Radius, ReceivesPointer = true }, background,
                new ChatControllerUGUI
                {
                    Lines = lines.Get<ChatLines>()!, MessageController = input.Get<SendMessageControl>()!, InputAreaRoot = input,
                    InputAreaDeactivated = guest, Group = group, Background = background,
                    Heights = forBuilding ? (OverTools, OverTools) : (OverMeters, Look.Huge), IsForBuilding = forBuilding, Below = below,
                },
            },
            Children = { lines, input, guest },
        };
    }

    /// <summary>
    /// Thumbs cover the lower part of the screen, so the chat is below the player's meters. A tap on the icon or on the lines opens and
    /// closes it.
    /// </summary>
    /// <param name="above">The player's meters.</param>
    internal static Column TouchConsole(Rect? above = null)
    {
        const float Below = -250;
        // The lines get a limit of 0 here, because the height depends on the mode: the table below
        // has 6 * 30 = 180 for the lobby, 300 for writing during play and 90 for play alone.
        var (lines, input, guest, expand, minimize) = (Lines(0), InputArea(), GuestArea(), Sign("chat"), Sign("close"));
        // Has to follow Lines, which removes and hides the scroll bar that this call brings back.
        ShowScrollPosition(lines);
        var background = new Image { Color = Look.Panel, Radius = Look.Radius, ReceivesPointer = true };
        // The row around the lines gets a handler of its own, too, so taps beside the text also
        // count.
        lines.Components.Add(new ConsoleDragAndTapHandler());
        lines.Get<ChatLines>()!.FriendNameColor = null;
        return new("Chat")
        {
            Width = Width, Spacing = Look.Small, Stretch = true, Padding = Look.Small,
            Components =
            {
                background,
                new AndroidChatController
                {
                    Lines = lines.Get<ChatLines>()!, MessageController = input.Get<SendMessageControl>()!, InputAreaRoot = input,
                    InputAreaDeactivated = guest, ExpandChat = expand, MinimizeChat = minimize,
                    Above = above, Background = background,
                    ChatConsoleModes = new()
                    {
                        [ChatConsoleMode.ChatLobbyMode] = (Anchor.BottomLeft, new(Look.Huge, Look.Huge), 6 * LineHeight),
                        [ChatConsoleMode.ChatPlayMode] = (Anchor.TopLeft, new(Look.Huge, Below), 10 * LineHeight),
                        [ChatConsoleMode.PlayMode] = (Anchor.TopLeft, new(Look.Huge, Below), 3 * LineHeight),
                    },
                },
            },
            Children = { new Row("Said") { Spacing = Look.Small, Align = Align.TopLeft, FlexibleWidth = 1,
                Components = { new ConsoleDragAndTapHandler() }, Children = { expand, minimize, lines } }, input, guest },
        };

        static Picture Sign(string icon) => new(icon)
        {
            Size = new(64), Radius = Look.Radius, Color = Look.Inset, KeepAspect = false, ReceivesPointer = true,
            Children = { new Picture("Icon") { Anchor = Anchor.Center, Sprite = Assets.Texture("icons/" + icon), Size = new(36) } },
        };
    }

    /// <summary>Speech bubbles over the heads of players who are nearby.</summary>
    internal static Box Bubbles() =>
        new("Bubbles") { Anchor = Anchor.Fill, Components = { new ChatBubbleController { BubbleTemplate = Bubble() } } };

    static ChatBubble Bubble()
    {
        // Turned by 45 degrees, the square shows a corner at the bottom that serves as the tip. It
        // comes before the text in Children, so it cannot cover the words.
        const float TailSize = 20;
        var (text, group) =
            (new Label("Message") { Text = "", Plain = true, Color = Look.Panel.WithAlpha(1), MaxWidth = 340, Align = Align.Center },
                new CanvasGroup { BlocksPointer = false });
        var tail = new Picture("Tail") { Anchor = Anchor.Bottom, Size = new(TailSize), Transform = { LocalAngles = new(0, 0, 45) } };
        // With the pivot at the middle of the lower edge, the position means the point above the
        // head, and longer text makes the bubble grow upwards and evenly to both sides.
        var bubble = new Panel("ChatBubble") { Anchor = Anchor.BottomLeft with { Pivot = new(0.5f, 0) },
            Look = new(Color.White, Look.Radius, 0, 0), Padding = new(Look.Medium, Look.Small), MinWidth = 64, Children = { tail, text } };
        bubble.Add(group);
        return bubble.Add(new ChatBubble { MessageComponent = text, ExtenderComponent = tail, Group = group,
            PopUpSound = Assets.Sound("interface/message") });
    }

    static ScrollBox Lines(float height)
    {
        // Names are escaped. Messages may contain bold and colored text.
        var line = new Label("Line") { Text = "", TextSize = TextLook.Caption.Size };
        ((Text)line).Indent = LineIndent;
        line.Add(new DropShadow { Distance = new(0, -2) });
        // The box starts with a height of 0, and the parameter is only passed on as MaxHeight, so
        // an empty chat takes no space.
        var lines = new ScrollBox("Lines") { Height = 0, FlexibleWidth = 1 };
        lines.Content.Spacing = 0;
        // The mouse wheel is enough.
        ((ScrollView)lines).VerticalBar = null;
        // Hidden and not removed, because ShowScrollPosition finds it by name and activates it
        // again.
        lines.Find("Bar")!.SetActive(false);
        lines.Add(new ChatLines
        {
            ConsoleLineTemplate = line, ScrollView = lines, MaxHeight = height, SystemMessageColor = Look.FaintText,
            WarningColor = "#FF7A7D", FriendNameColor = Look.Confirm, SayColor = say,
        });
        return lines;
    }

    /// <summary>Shows the scroll bar while a finger scrolls through the chat.</summary>
    static void ShowScrollPosition(ScrollBox lines)
    {
        // The group goes on the bar alone, so fading leaves the lines as they are. Bar and group
        // start transparent.
        var (bar, group) = (lines.Find("Bar")!, new CanvasGroup { Alpha = 0 });
        // Fully visible for the first half, then fading evenly: at three quarters the value is
        // 0.5.
        var fade = new NotificationFade { Group = group, TextVisibilityCurve = Curve.Linear((0, 1), (0.5f, 1), (1, 0)) };
        bar.SetActive(true);
        bar.Components.Add(group);
        ((ScrollView)lines).VerticalBar = bar.Get<ScrollBar>();
        lines.Add(fade);
        lines.Add(new ScrollBarAutoHide { ScrollBarGroup = group, ScrollBarFader = fade });
    }

    static Row InputArea()
    {
        // The caption is empty here; SendMessageControl gets it as CurrentChat and can name the
        // channel in it. A click moves on to the next channel.
        var channel = new PushButton("Channel") { Look = ButtonLook.Quiet, Text = "", Height = FieldHeight,
            Padding = new(Look.Small, 0) }.Calls<SendMessageControl>(control => control.SetToNextChat());
        var field = new TextField("Write") { Placeholder = "Write something ...", CharacterLimit = ChatText.MaxCharacters,
            FlexibleWidth = 1, Height = FieldHeight };
        ((InputField)field).StaysAfterReturn = true;
        var send = new PushButton("Send") { Icon = Assets.Texture("icons/send"), Height = FieldHeight,
            Padding = new(Look.Medium, 0) }.Calls<SendMessageControl>(control => control.Send());
        // The control sits on the row, above the two buttons that call it by type.
        return new("Input")
        {
            Spacing = Look.Tiny, FlexibleWidth = 1,
            Components = { new SendMessageControl { CurrentChat = channel.Find("Text")!.Get<Text>()!, InputField = field,
                SayChatColor = say } },
            Children = { channel, field, send },
        };
    }

    /// <summary>
    /// Both controllers get it as InputAreaDeactivated, the counterpart of the input area for
    /// players who may not write.
    /// </summary>
    static Label GuestArea() => new("Guests") { Text = GuestText, Look = TextLook.Caption };

    static void Talk(ScreenShow show, SceneObject console)
    {
        // Opened before the messages are sent, so the sample also shows how lines arrive. The
        // actors 0 to 3 are the players of the fake session, and the texts cover wrapping,
        // right-to-left script, markup and the two system types.
        show.Open(console.Copy(), UIPushOption.None);
        foreach (var (type, actor, text) in (ReadOnlySpan<(QBGameMsgType, int, string)>)
        [
            (QBGameMsgType.Chat, 1, "Wer kommt mit auf den Gipfel?"),
            (QBGameMsgType.TeamChat, 0, "Ich hole die Fahne, gib mir Deckung, und dann gehen wir gleich wieder zurück!"),
            (QBGameMsgType.Chat, 2, "שלום"),
            (QBGameMsgType.Chat, 3, "That's <b>bold</b>, <color=#FFB224>isn't it</color>?"),
            (QBGameMsgType.AdminMsg, 0, "You are already friends with that user"),
            (QBGameMsgType.Warning, 0, "Server error: none, this is a test"),
        ])
            QBGameControllerBase.ChatLog.ReceiveMessage(type,
                new ParameterTable { { GameMessages.Actor, actor }, { GameMessages.Text, text } });
    }
}
