/*
 * Counts the player's points up on a counter in step with the crystals that fly to it. Gains
 * arrive from updated planet data or from the fake gain event, and both end in Gain, which queues
 * crystals in the base class. The base class calls OnReached for each arrival, which raises the
 * number and postpones the slide out, while Update moves the counter in or out.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Lets the player's new crystals fly to a counter, which slides in and out for this.</summary>
public sealed class GamePointGainEffectController : GamePointGainEffects
{
    const float SlideDuration = 0.25f, SlideOutDelay = 2, SlideDistance = 300;

    QBNetworkGame? game;
    Vector2 shownAt;
    /// <summary>
    /// points already includes crystals still on their way, while displayed is the number on
    /// screen.
    /// </summary>
    int points, displayed, startValue, reached, total;
    float slideOutAt, shown;

    /// <summary>Slides off the screen to the right.</summary>
    public required Rect Counter { get; set; }

    /// <summary>Where the crystals fly to.</summary>
    public required Rect Target { get; set; }

    public required Text Amount { get; set; }

    /// <summary>Triggered by each crystal that arrives.</summary>
    public List<GameMeterVisualEffect> GameMeterVisualEffects { get; set; } = [];

    /// <summary>From the center of the screen.</summary>
    public Vector2 SpawnOffset { get; set; } = new(0, -250);

    protected override Vector2 Origin => SpawnOffset;

    protected override Rect Goal => Target;

    static int GrantedPoints => GamePassesManager.PlayerPlanetData?.HighScoreGamePoints ?? 0;

    protected override void OnCreate() => shownAt = Counter.AnchoredPosition;

    /// <summary>Hidden if crystals have no use yet.</summary>
    protected override void Start() => Object.SetActive(!QBClientSettings.IsFlagSet(ClientSettingFlags.GamePassSilentReleaseEnabled));

    protected override void OnEnable()
    {
        // Kept so that OnDisable unsubscribes from the same game, even if the current one has
        // changed.
        game = QBGameControllerBase.Game;
        GamePassesManager.OnPlayerPlanetDataUpdated += OnPointsGranted;
        game.FakeGamePointGainEffectManager.OnFakeGamePointGainEffect += Gain;
        // Crystals gained while this was disabled were shown elsewhere.
        points = Math.Max(points, GrantedPoints);
        Show(points);
        Slide(0);
    }

    protected override void OnDisable()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated -= OnPointsGranted;
        game?.FakeGamePointGainEffectManager.OnFakeGamePointGainEffect -= Gain;
        base.OnDisable();
    }

    protected override void Update()
    {
        base.Update();
        float goal = Coming > 0 || Time.Now < slideOutAt ? 1 : 0;
        // Clamping makes shown land exactly on 0 or 1, which ends the movement.
        if (shown != goal)
            Slide(Math.Clamp(shown + (goal > shown ? Time.Delta : -Time.Delta) / SlideDuration, 0, 1));
    }

    protected override void OnReached()
    {
        slideOutAt = Time.Now + SlideOutDelay;
        reached++;
        GameMeterVisualEffects.ForEach(static effect => effect.ExecuteEffect());
        // From 100 to 150 with 10 crystals, the third arrival shows 100 + 50 * 3 / 10 = 115. The
        // last one writes points itself.
        Show(Coming == 0 ? points : startValue + (points - startValue) * reached / total);
    }

    void OnPointsGranted()
    {
        // Fake gains have already raised points, so a grant that only catches up with them
        // launches nothing.
        if (GrantedPoints > points)
            Gain(GrantedPoints - points);
    }

    void Gain(int amount)
    {
        points += amount;
        // Must precede the next line, which takes total from Coming. Counting restarts at the
        // displayed number, so a gain during a flight causes no jump.
        Enqueue(amount);
        (startValue, reached, total) = (displayed, 0, Coming);
    }

    void Show(int amount) => Amount.Value = $"{displayed = amount}";

    void Slide(float part)
    {
        shown = part;
        Counter.Object.SetActive(part > 0);
        Counter.AnchoredPosition = shownAt + new Vector2((1 - part) * SlideDistance, 0);
    }
}
