using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Icons for the types of scores, of which one is shown.</summary>
public sealed class ScoreIcons : Component
{
    /// <summary>Set by the template.</summary>
    public Dictionary<GameStatCounterType, SceneObject> Icons { get; set; } = [];

    public void Show(GameStatCounterType type)
    {
        foreach (var (key, icon) in Icons)
            icon.SetActive(key == type);
    }
}

/// <summary>A player is about to win. For the local player or team it is shown in large text, for others on a card.</summary>
public sealed class WinningWarningNotification : FadedNotification
{
    public required Text OwnText { get; set; }

    /// <summary>Contains the name, the warning and the icon.</summary>
    public required SceneObject Card { get; set; }

    public required Text UserNameText { get; set; }

    public required Text WarningText { get; set; }

    public required ScoreIcons WinningConditionImages { get; set; }

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        // The round may have ended while this was waiting for another notification.
        if (QBGameControllerBase.Game.IsRoundOver)
            Close();
        var player = FindPlayer(data, NotificationKey.Actor);
        var type = (GameStatCounterType)data.Get<int>(NotificationKey.Statistic);
        string text = WinningConditionNotificationManager.GetLeftText(type, data.Get<int>(NotificationKey.Amount));
        bool isOwn = WinningConditionNotificationManager.IsOwn(player);
        OwnText.Object.SetActive(isOwn);
        Card.SetActive(!isOwn);
        if (isOwn)
        {
            OwnText.Value = text;
            return;
        }
        UserNameText.Value = WinningConditionNotificationManager.GetContestantName(player);
        UserNameText.Color = Styles.GetTeamTextColor(player.Team);
        WarningText.Value = text;
        WinningConditionImages.Show(type);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        QBGameControllerBase.Game.OnWinningConditionFulfilled += OnRoundEnd;
    }

    protected override void OnDestroy() => QBGameControllerBase.GameOrNull?.OnWinningConditionFulfilled -= OnRoundEnd;

    void OnRoundEnd(RoundResult? result) => Close();
}

/// <summary>A player has achieved the best time.</summary>
public sealed class FlagHighScoreNotification : FadedNotification
{
    public required Text TimeText { get; set; }

    public required Text UserNameText { get; set; }

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        (TimeText.Value, UserNameText.Value) =
            (data.Get<string>(NotificationKey.Text), FindPlayer(data, NotificationKey.Actor).Name);
    }
}

/// <summary>Shows players what they still need after a death. Players who run against time see that on their clock.</summary>
public sealed class CurrentProgressNotification : FadedNotification
{
    public required Text LeftText { get; set; }

    public required ScoreIcons WinningConditionImages { get; set; }

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        if (QBGameControllerBase.Game.IsRoundOver
            || WinningConditionControl.All.FirstOrDefault(static condition => condition.Limit > 0) is not { } played)
        {
            Close();
            return;
        }
        var type = played.GameStatCounterType;
        LeftText.Value = WinningConditionNotificationManager.GetLeftText(type, played.Limit - WinningConditionControl.GetScore(type));
        WinningConditionImages.Show(type);
    }
}
