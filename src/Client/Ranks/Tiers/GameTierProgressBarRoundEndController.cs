using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.Ranks;

/// <summary>After a round, when its winner has been told, shows how far the player has come by it, until the next one begins.</summary>
public sealed class GameTierProgressBarRoundEndController : Component
{
    /// <summary>Milliseconds before the next round.</summary>
    const int ShownBefore = 3000;

    QBNetworkGame game = null!;
    bool hasRoundEnded;

    public required SceneObject Panel { get; set; }

    /// <summary>Of the panel.</summary>
    public required GameTierProgressBar Bar { get; set; }

    /// <summary>Gives way to it.</summary>
    public required SceneObject InGameUIContent { get; set; }

    protected override void OnCreate()
    {
        game = QBGameControllerBase.Game;
        game.OnWinningConditionFulfilled += OnRoundEnd;
    }

    protected override void OnDestroy() => game.OnWinningConditionFulfilled -= OnRoundEnd;

    protected override void Update()
    {
        if (!hasRoundEnded)
            return;
        hasRoundEnded = game.NetworkGameStateListener.CurrentGameState == QBGameStateType.RoundEnded;
        bool isShown = hasRoundEnded && game.NetworkGameStateListener.TimeLeftMS <= ShownBefore, isNew = isShown && !Panel.ActiveSelf;
        float seen = GameTierProgressBar.ShownWay;
        if (isNew)
            GameTierProgressBar.ShownWay = TierWay.Present;
        Panel.SetActive(isShown);
        InGameUIContent.SetActive(!isShown);
        if (isNew)
            ShowGain(seen);
    }

    /// <summary>All of it, though he has seen a part with each death. A tier that he has seen open doesn't close again.</summary>
    void ShowGain(float seen)
    {
        if (GamePassesManager.PlayerPlanetData is not { ProgressionGamePoints: var now })
            return;
        int from = Math.Max(now - GamePassesManager.GainedInRound, TierWay.PointsAt((int)seen));
        // Who has bought a tier has passed what he has collected.
        if (from < now && GameTierProgressBar.IsLeading && TierWay.Of(now) == TierWay.Present)
            Bar.ReplayGainEffect(from, now);
    }

    void OnRoundEnd(RoundResult? result) => hasRoundEnded = GamePassesUI.IsOffered;
}
