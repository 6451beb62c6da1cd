using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>A picture for each thing that a game can be played for, of which one is shown.</summary>
public sealed class ScoreIcons : Component
{
    /// <summary>The template names them.</summary>
    public Dictionary<GameStatCounterType, SceneObject> Icons { get; set; } = [];

    public void Show(GameStatCounterType type)
    {
        foreach (var (key, icon) in Icons)
            icon.SetActive(key == type);
    }

    /// <summary>What there are so many left of, in the player's language.</summary>
    internal static string GetLeftText(GameStatCounterType type, int left) => TM._((type, left) switch
    {
        (GameStatCounterType.Kill or GameStatCounterType.OculusKill, 1) => TM.N_("KILL LEFT!"),
        (GameStatCounterType.Kill or GameStatCounterType.OculusKill, _) => TM.N_("KILLS LEFT!"),
        (GameStatCounterType.Collectible, 1) => TM.N_("STAR LEFT!"),
        (GameStatCounterType.Collectible, _) => TM.N_("STARS LEFT!"),
        _ => TM.N_("CURRENT TIME"),
    });
}

/// <summary>Somebody is about to win.</summary>
public sealed class WinningWarningNotification : FadedNotification
{
    // The template names these.

    public Text? ScoreText { get; set; }

    public Text? WarningText { get; set; }

    public Text? UserNameText { get; set; }

    public ScoreIcons? WinningConditionImages { get; set; }

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        var player = FindPlayer(data, NotificationKey.Actor);
        var type = (GameStatCounterType)data.Get<int>(NotificationKey.Statistic);
        (ScoreText!.Value, UserNameText!.Value) =
            (data.Get<string>(NotificationKey.Text), WinningConditionNotificationManager.GetContestantName(player));
        UserNameText.Color = Styles.GetTeamColor(player.Team, dark: false);
        WarningText!.Value = ScoreIcons.GetLeftText(type, data.Get<int>(NotificationKey.Amount));
        WinningConditionImages!.Show(type);
    }
}

/// <summary>Somebody has run the best time.</summary>
public sealed class FlagHighScoreNotification : FadedNotification
{
    // The template names these.

    public Text? TimeText { get; set; }

    public Text? UserNameText { get; set; }

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        (TimeText!.Value, UserNameText!.Value) =
            (data.Get<string>(NotificationKey.Text), FindPlayer(data, NotificationKey.Actor).UserProfileData.UserName);
    }
}

/// <summary>Reminds who has died of what he is playing for.</summary>
public sealed class CurrentProgressNotification : FadedNotification
{
    WinningConditionType type;

    // The template names these.

    public Text? ScoreText { get; set; }

    public Text? WarningText { get; set; }

    public Text? CurrentProgressText { get; set; }

    public ScoreIcons? WinningConditionImages { get; set; }

    bool IsRun => type is WinningConditionType.Flag or WinningConditionType.TimeAttackFlag;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        var played = WinningConditionControl.PrioritizedCondition ?? throw new ParameterException("There is nothing to win");
        type = WinningConditionControl.TypeOf(played);
        int left = played.Limit - WinningConditionControl.GetScore(played.GameStatCounterType);
        CurrentProgressText!.Value = IsRun ? "" : TM._("YOU HAVE");
        ScoreText!.Value = $"{left}";
        WarningText!.Value = ScoreIcons.GetLeftText(played.GameStatCounterType, left);
        WinningConditionImages!.Show(played.GameStatCounterType);
        ShowTime();
    }

    protected override void Update()
    {
        base.Update();
        ShowTime();
    }

    void ShowTime()
    {
        if (IsRun)
            ScoreText!.Value = WinningConditionControl.MakeIntoScoreText(WinningConditionControl.GetRunTime(type),
                GameStatCounterType.Flag);
    }
}
