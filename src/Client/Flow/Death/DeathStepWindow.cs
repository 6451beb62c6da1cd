using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// Closes a window of an <see cref="IDeathStep"/> when the round ends, so that dead players see who has won and play the next round.
/// </summary>
public sealed class DeathStepWindow : Component
{
    /// <summary>Called before the window closes. The player must not continue to the next step.</summary>
    public required Action Interrupted { get; init; }

    protected override void OnCreate() => QBGameControllerBase.Game.OnWinningConditionFulfilled += OnRoundEnd;

    protected override void OnDestroy() => QBGameControllerBase.GameOrNull?.OnWinningConditionFulfilled -= OnRoundEnd;

    void OnRoundEnd(RoundResult? result)
    {
        Interrupted();
        FindAbove<IUIStack>()?.Close(Object);
    }
}
