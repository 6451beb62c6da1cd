using Pavuro.Client.GameModes;
using Pavuro.Client.Session;

namespace Pavuro.Client.Ranks;

/// <summary>After a round, when its winner has been told, shows how far the player has come by it, until the next one begins.</summary>
public sealed class GameTierProgressBarRoundEndController : Component
{
    /// <summary>Milliseconds before the next round.</summary>
    const int ShownBefore = 3000;

    QBNetworkGame game = null!;
    bool hasRoundEnded;

    // The template names these.

    public SceneObject? Panel { get; set; }

    /// <summary>Gives way to it.</summary>
    public SceneObject? InGameUIContent { get; set; }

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
        bool isShown = hasRoundEnded && game.NetworkGameStateListener.TimeLeftMS <= ShownBefore;
        Panel!.SetActive(isShown);
        InGameUIContent!.SetActive(!isShown);
    }

    void OnRoundEnd(RoundResult? result) => hasRoundEnded = GamePassesUI.IsOffered;
}
