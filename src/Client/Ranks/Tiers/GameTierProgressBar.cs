using Pavuro.Client.Avatar;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>
/// Shows the player, with his head on the bar, how far he has come through the game's tiers. What he has gained since he saw it last he
/// sees coming in.
/// </summary>
public sealed class GameTierProgressBar : Component
{
    /// <summary>Seconds in which a stretch fills, however far.</summary>
    const float StretchSeconds = 2;

    /// <summary>He has to see it before it moves.</summary>
    const float Rest = 0.5f;

    float shown, from, goal, startedAt;

    /// <summary>All that was gained has come in.</summary>
    public event Action? OnArrived;

    /// <summary>So many crystals come in.</summary>
    public event Action<int>? OnGain;

    // The template names these.

    public List<TierStretch> Stretches { get; set; } = [];

    /// <summary>With a picture, which stands at the end of what is filled.</summary>
    public required CurrentSpawnRolePreviewer Head { get; set; }

    /// <summary>Tell of every change.</summary>
    public List<GameMeterVisualEffect> GameMeterVisualEffects { get; set; } = [];

    /// <summary>The frame around the head.</summary>
    public required Rect HeadFrame { get; set; }

    /// <summary>Crystals lead to tiers here; for builders and guests, who only see them fly, they don't.</summary>
    public static bool IsLeading => QBGameControllerBase.GameMode != QBGameMode.Edit && !QBGameControllerBase.IsTouristSession
        && GamePassProgressionController.IsProgressionEnabled
        && GamePassesManager.PlayerTierStateCalculator is { GamePassRewardsActivated: true };

    /// <summary>Something is still coming in.</summary>
    public bool IsMoving => shown != goal;

    /// <summary>What the player has seen so far, on whichever bar.</summary>
    public static float ShownWay
    {
        get => Present.ShownWay ?? TierWay.Present;
        set => Present.ShownWay = value;
    }

    static Kept Present => SessionState.Get<Kept>();

    /// <summary>The one that fills at the moment.</summary>
    public TierStretch Filling => Stretches[Math.Min((int)shown, Stretches.Count - 1)];

    /// <summary>Shows once more how so many crystals became more.</summary>
    public void ReplayGainEffect(int previousGamePointAmount, int newGamePointAmount)
    {
        shown = from = TierWay.Of(previousGamePointAmount);
        (goal, startedAt) = (TierWay.Of(newGamePointAmount), Time.Now);
        ShowPresent();
        OnGain?.Invoke(newGamePointAmount - previousGamePointAmount);
    }

    protected override void OnEnable()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated += Follow;
        GamePassProgressionController.OnGamePassesProgressionUpdate += ShowPresent;
        Head.SetupPreviewer();
        shown = goal = from = ShownWay;
        ShowPresent();
        Follow();
        startedAt += Rest;
    }

    protected override void OnDisable()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated -= Follow;
        GamePassProgressionController.OnGamePassesProgressionUpdate -= ShowPresent;
        // Who goes on meanwhile has seen it.
        if (QBGameControllerBase.IsAlive)
            Present.ShownWay = MathF.Max(ShownWay, goal);
    }

    protected override void Update()
    {
        ShowHead();
        if (shown == goal || Time.Now < startedAt)
            return;
        float end = MathF.Min(goal, (int)from + 1);
        var stretch = Filling;
        shown = Numbers.Lerp(from, end, (Time.Now - startedAt) / StretchSeconds);
        Present.ShownWay = shown;
        ShowPresent();
        if (shown < end)
            return;
        if (end == (int)end)
            stretch.Unlock();
        (from, startedAt) = (end, Time.Now);
        if (shown == goal)
            OnArrived?.Invoke();
    }

    /// <summary>Towards where he stands now. Who has less than before sees that at once.</summary>
    void Follow()
    {
        float before = goal;
        goal = TierWay.Present;
        GameMeterVisualEffects.ForEach(static effect => effect.ExecuteEffect());
        if (goal > shown && IsLeading)
        {
            if (goal == before)
                return;
            (from, startedAt) = (shown, Time.Now);
            ShowPresent();
            OnGain?.Invoke(TierWay.PointsAt(goal) - TierWay.PointsAt(before));
            return;
        }
        Present.ShownWay = shown = from = goal;
        ShowPresent();
    }

    void ShowPresent()
    {
        for (int i = 0; i < Stretches.Count; i++)
            Stretches[i].Show(Math.Clamp(shown - i, 0, 1), Math.Clamp(goal - i, 0, 1), IsLeading);
    }

    /// <summary>Where the filled part ends. At the very ends of a stretch it would hide a sign.</summary>
    void ShowHead()
    {
        const float Nearest = 0.08f;
        float part = shown - (int)shown;
        HeadFrame.Object.SetActive(shown < Stretches.Count && IsLeading);
        var way = Filling.Way;
        if (HeadFrame.Object.Parent != way)
            HeadFrame.Object.SetParent(way, keepWorldPose: false);
        HeadFrame.AnchorMin = HeadFrame.AnchorMax = new(Math.Clamp(part, Nearest, 1 - Nearest), 0.5f);
        HeadFrame.AnchoredPosition = Vector2.Zero;
        // The numbers make room for it: they stand in the middle of the longer side.
        float half = HeadFrame.Size.X / 2 / way.Get<Rect>()!.Size.X, place = HeadFrame.AnchorMin.X;
        float free = place < 0.5f ? (place + half + 1) / 2 : (place - half) / 2;
        foreach (var stretch in Stretches)
            stretch.Count.Rect.AnchorMin = stretch.Count.Rect.AnchorMax = new(stretch == Filling ? free : 0.5f, 0.5f);
    }

    sealed class Kept
    {
        public float? ShownWay;
    }
}
