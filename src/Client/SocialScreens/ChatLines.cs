using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>The chat messages, with the newest line at the bottom. The window grows with them up to a maximum height.</summary>
public sealed class ChatLines : Component
{
    readonly Queue<Text> lines = [];
    ChatLog? log;

    /// <summary>There is a new message, or the player scrolls.</summary>
    public event Action? Changed;

    /// <summary>Copied for each line.</summary>
    public required Text ConsoleLineTemplate { get; set; }

    public required ScrollView ScrollView { get; set; }

    public float MaxHeight { get; set; }

    public Color SystemMessageColor { get; set; }

    public Color WarningColor { get; set; }

    /// <summary>If null, the names of friends are bold instead.</summary>
    public Color? FriendNameColor { get; set; }

    public Color SayColor { get; set; }

    public void ShowNewest() => ScrollView.VerticalPosition = 0;

    /// <summary>Shows a warning that isn't sent to other players.</summary>
    public void Warn(string text)
    {
        AddLine(text, WarningColor);
        Changed?.Invoke();
    }

    protected override void OnEnable()
    {
        // Other screens may have shown the latest lines.
        log = QBGameControllerBase.ChatLog;
        foreach (var line in lines)
            line.Object.Destroy();
        lines.Clear();
        foreach (var line in log.Lines)
            Show(line);
        log.OnLineAdded += OnLineAdded;
        ScrollView.Changed += OnScrolled;
        if (log.Lines.LastOrDefault() is { } newest && !ReferenceEquals(newest, log.Seen))
            MarkSeen(newest);
    }

    protected override void OnDisable()
    {
        log!.OnLineAdded -= OnLineAdded;
        ScrollView.Changed -= OnScrolled;
    }

    protected override void LateUpdate()
    {
        Interface.Rebuild();
        float height = MathF.Min(ScrollView.Content.Height, MaxHeight);
        if (Rect.Height == height)
            return;
        Rect.Height = height;
        ShowNewest();
    }

    void OnLineAdded(ChatLine line)
    {
        Show(line);
        MarkSeen(line);
    }

    void MarkSeen(ChatLine line)
    {
        log!.Seen = line;
        Changed?.Invoke();
    }

    void OnScrolled(Vector2 position) => Changed?.Invoke();

    void Show(ChatLine line)
    {
        if (line.Speaker is not { } speaker)
        {
            // Only the first line: the details of errors are in the log.
            bool isWarning = line.Type == QBGameMsgType.Warning;
            AddLine(Text.Escape(isWarning ? line.Text.Split('\n')[0] : line.Text), isWarning ? WarningColor : SystemMessageColor);
            return;
        }
        var teamColor = Styles.GetTeamTextColor(line.Team);
        bool isFriend = QBGameControllerBase.Game.Friends.IsFriend(speaker.ProfileID);
        string name = Colored(Text.Escape($"[{ChatText.WithoutBrackets(speaker.Name)}]"),
            isFriend ? FriendNameColor ?? teamColor : teamColor);
        if (isFriend && FriendNameColor is null)
            name = $"<b>{name}</b>";
        string channel = line.Type switch
        {
            QBGameMsgType.TeamChat => " " + Colored(TM._("(Team)"), teamColor),
            QBGameMsgType.SayChat => " " + Colored(TM._("(says)"), SayColor),
            _ => "",
        };
        // The invisible character separates names and text that are written from right to left.
        AddLine($"{name}{channel}\u2060: {ChatText.WithoutBrackets(line.Text)}");
    }

    void AddLine(string text, Color? color = null)
    {
        bool isAtEnd = ScrollView.VerticalPosition == 0;
        var line = lines.Count < ChatLog.MaxLines ? ConsoleLineTemplate.Object.Copy(ScrollView.Content.Object).Get<Text>()!
            : lines.Dequeue();
        lines.Enqueue(line);
        line.Object.SiblingIndex = int.MaxValue;
        (line.Value, line.Color) = (text, color ?? ConsoleLineTemplate.Color);
        // Don't scroll while the player reads older lines.
        if (isAtEnd)
            ShowNewest();
    }

    static string Colored(string text, Color color) => $"<color=#{Styles.ColorToHex(color)}>{text}</color>";
}
