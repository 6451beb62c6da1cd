using Pavuro.Client.Avatars;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>
/// Shows the player's progress through the game's tiers, with the avatar's head on the bar. Crystals that they have gained since they last
/// saw it are animated.
/// </summary>
public sealed class GameTierProgressBar : Component
{
    /// <summary>The number of seconds in which a segment fills, regardless of the distance.</summary>
    const float SegmentSeconds = 2;

    /// <summary>The delay in seconds before it moves, so that the player notices it.</summary>
    const float Delay = 0.5f;

    float shown, from, goal, startedAt;

    /// <summary>Called when the animation has reached the current progress.</summary>
    public event Action? OnArrived;

    /// <summary>Called with the number of crystals that are being added.</summary>
    public event Action<int>? OnGain;

    // Set by the template.

    public List<TierProgressSegment> Segments { get; set; } = [];

    /// <summary>Has an image, which is at the end of the filled part.</summary>
    public required CurrentSpawnRolePreviewer Head { get; set; }

    /// <summary>Executed on every change.</summary>
    public List<GameMeterVisualEffect> GameMeterVisualEffects { get; set; } = [];

    /// <summary>The frame around the head.</summary>
    public required Rect HeadFrame { get; set; }

    /// <summary>Whether crystals unlock tiers. For builders and guests they don't; they only see the crystals fly.</summary>
    public static bool IsLeading => QBGameControllerBase.GameMode != QBGameMode.Edit && !QBGameControllerBase.IsTouristSession
        && GamePassProgressionController.IsProgressionEnabled
        && GamePassesManager.PlayerTierStateCalculator is { GamePassRewardsActivated: true };

    /// <summary>Whether the animation is still running.</summary>
    public bool IsMoving => shown != goal;

    /// <summary>The progress that the player has already seen on any bar.</summary>
    public static float ShownProgress
    {
        get => Present.ShownProgress ?? TierProgressSegments.Present;
        set => Present.ShownProgress = value;
    }

    static PerSession Present => SessionState.Get<PerSession>();

    /// <summary>The segment that is currently being filled.</summary>
    public TierProgressSegment Filling => Segments[Math.Min((int)shown, Segments.Count - 1)];

    /// <summary>Repeats the animation between two numbers of crystals.</summary>
    public void ReplayGainEffect(int previousGamePointAmount, int newGamePointAmount)
    {
        shown = from = TierProgressSegments.Of(previousGamePointAmount);
        (goal, startedAt) = (TierProgressSegments.Of(newGamePointAmount), Time.Now);
        ShowPresent();
        OnGain?.Invoke(newGamePointAmount - previousGamePointAmount);
    }

    protected override void OnEnable()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated += Follow;
        GamePassProgressionController.OnGamePassesProgressionUpdate += ShowPresent;
        Head.SetupPreviewer();
        shown = goal = from = ShownProgress;
        ShowPresent();
        Follow();
        startedAt += Delay;
    }

    protected override void OnDisable()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated -= Follow;
        GamePassProgressionController.OnGamePassesProgressionUpdate -= ShowPresent;
        // If the player leaves during the animation, the rest isn't shown again.
        if (QBGameControllerBase.IsAlive)
            Present.ShownProgress = MathF.Max(ShownProgress, goal);
    }

    protected override void Update()
    {
        ShowHead();
        if (shown == goal || Time.Now < startedAt)
            return;
        float end = MathF.Min(goal, (int)from + 1);
        var segment = Filling;
        shown = Numbers.Lerp(from, end, (Time.Now - startedAt) / SegmentSeconds);
        Present.ShownProgress = shown;
        ShowPresent();
        if (shown < end)
            return;
        if (end == (int)end)
            segment.Unlock();
        (from, startedAt) = (end, Time.Now);
        if (shown == goal)
            OnArrived?.Invoke();
    }

    /// <summary>Animates toward the current progress. Decreases are shown immediately.</summary>
    void Follow()
    {
        float before = goal;
        goal = TierProgressSegments.Present;
        GameMeterVisualEffects.ForEach(static effect => effect.ExecuteEffect());
        if (goal > shown && IsLeading)
        {
            if (goal == before)
                return;
            (from, startedAt) = (shown, Time.Now);
            ShowPresent();
            OnGain?.Invoke(TierProgressSegments.PointsAt(goal) - TierProgressSegments.PointsAt(before));
            return;
        }
        Present.ShownProgress = shown = from = goal;
        ShowPresent();
    }

    void ShowPresent()
    {
        for (int i = 0; i < Segments.Count; i++)
            Segments[i].Show(Math.Clamp(shown - i, 0, 1), Math.Clamp(goal - i, 0, 1), IsLeading);
    }

    /// <summary>
    /// Places the head at the end of the filled part, but not so close to the ends of a segment that it would cover an icon.
    /// </summary>
    void ShowHead()
    {
        const float MinDistance = 0.08f;
        float part = shown - (int)shown;
        HeadFrame.Object.SetActive(shown < Segments.Count && IsLeading);
        var way = Filling.Way;
        if (HeadFrame.Object.Parent != way)
            HeadFrame.Object.SetParent(way, keepWorldPose: false);
        HeadFrame.AnchorMin = HeadFrame.AnchorMax = new(Math.Clamp(part, MinDistance, 1 - MinDistance), 0.5f);
        HeadFrame.AnchoredPosition = Vector2.Zero;
        // The numbers are centered in the longer part of the segment, beside the head.
        float half = HeadFrame.Size.X / 2 / way.Get<Rect>()!.Size.X, place = HeadFrame.AnchorMin.X;
        float free = place < 0.5f ? (place + half + 1) / 2 : (place - half) / 2;
        foreach (var segment in Segments)
            segment.Count.Rect.AnchorMin = segment.Count.Rect.AnchorMax = new(segment == Filling ? free : 0.5f, 0.5f);
    }

    sealed class PerSession
    {
        public float? ShownProgress;
    }
}
