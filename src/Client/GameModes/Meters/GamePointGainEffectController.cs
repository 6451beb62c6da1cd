using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>Lets the crystals that the player gains fly into a counter, which comes for them and goes again.</summary>
public sealed class GamePointGainEffectController : Component
{
    const int MaxAmountOfQueuedGainEffects = 10;

    /// <summary>Seconds between two of them.</summary>
    const float DelayMin = 0.1f, DelayMax = 0.2f;

    const float SlideDuration = 0.25f, SlideOutDelay = 2, SlideDistance = 300;

    readonly List<GamePointGainEffect> idle = [], flying = [];
    QBNetworkGame? game;
    Vector2 shownAt;
    int points, pending, displayed, startValue, reached, total;
    float nextAt, slideOutAt, shown;

    // The template names these.

    /// <summary>With a <see cref="GamePointGainEffect"/>.</summary>
    public SceneObject? GainEffectTemplate { get; set; }

    /// <summary>Slides out of the picture to the right.</summary>
    public Rect? Counter { get; set; }

    /// <summary>Where they fly to.</summary>
    public Rect? Target { get; set; }

    public Text? Amount { get; set; }

    /// <summary>From the middle of the screen.</summary>
    public Vector2 SpawnOffset { get; set; } = new(0, -250);

    static int GrantedPoints => GamePassesManager.PlayerPlanetData?.HighScoreGamePoints ?? 0;

    protected override void OnCreate() => shownAt = Counter!.AnchoredPosition;

    /// <summary>Where crystals lead nowhere nobody is told of them.</summary>
    protected override void Start() => Object.SetActive(!QBClientSettings.IsFlagSet(ClientSettingFlags.GamePassSilentReleaseEnabled));

    protected override void OnEnable()
    {
        game = QBGameControllerBase.Game;
        GamePassesManager.OnPlayerPlanetDataUpdated += OnPointsGranted;
        game.FakeGamePointGainEffectManager.OnFakeGamePointGainEffect += Gain;
        // What came meanwhile was seen elsewhere.
        points = Math.Max(points, GrantedPoints);
        Show(points);
        Slide(0);
    }

    protected override void OnDisable()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated -= OnPointsGranted;
        game?.FakeGamePointGainEffectManager.OnFakeGamePointGainEffect -= Gain;
        pending = 0;
        while (flying.Count > 0)
            Rest(flying[^1]);
    }

    protected override void Update()
    {
        if (pending > 0 && Time.Now >= nextAt)
            Launch();
        float goal = pending > 0 || flying.Count > 0 || Time.Now < slideOutAt ? 1 : 0;
        if (shown != goal)
            Slide(Math.Clamp(shown + (goal > shown ? Time.Delta : -Time.Delta) / SlideDuration, 0, 1));
    }

    void OnPointsGranted()
    {
        if (GrantedPoints > points)
            Gain(GrantedPoints - points);
    }

    void Gain(int amount)
    {
        points += amount;
        pending = Math.Min(pending + amount, MaxAmountOfQueuedGainEffects);
        (startValue, reached, total) = (displayed, 0, pending + flying.Count);
    }

    void Launch()
    {
        if (idle.Count == 0)
            idle.Add(GainEffectTemplate!.Copy(Object).Get<GamePointGainEffect>()!);
        var effect = idle[^1];
        idle.RemoveAt(idle.Count - 1);
        flying.Add(effect);
        effect.Object.SetActive(true);
        effect.StartEffect(SpawnOffset, Target!, OnReached);
        pending--;
        nextAt = Time.Now + Numbers.Lerp(DelayMin, DelayMax, Random.Shared.NextSingle());
    }

    void OnReached(GamePointGainEffect effect)
    {
        Rest(effect);
        slideOutAt = Time.Now + SlideOutDelay;
        reached++;
        bool isDone = pending == 0 && flying.Count == 0;
        Show(isDone ? points : startValue + (points - startValue) * reached / total);
    }

    void Rest(GamePointGainEffect effect)
    {
        flying.Remove(effect);
        idle.Add(effect);
        effect.Object.SetActive(false);
    }

    void Show(int amount) => Amount!.Value = $"{displayed = amount}";

    void Slide(float part)
    {
        shown = part;
        Counter!.Object.SetActive(part > 0);
        Counter.AnchoredPosition = shownAt + new Vector2((1 - part) * SlideDistance, 0);
    }
}

/// <summary>Drifts to a side and then flies to its goal, faster and faster.</summary>
public sealed class GamePointGainEffect : Component
{
    /// <summary>Units a second, and a second later.</summary>
    const float Acceleration = 2400, MinDrift = 120, MaxDrift = 420;

    Rect? target;
    Action<GamePointGainEffect>? onReached;
    Vector2 drift;
    float speed;

    public void StartEffect(Vector2 from, Rect target, Action<GamePointGainEffect> onReached)
    {
        (this.target, this.onReached, speed) = (target, onReached, 0);
        float side = Random.Shared.NextSingle() * 2 - 1;
        drift = new Vector2(side + MathF.CopySign(0.3f, side), Random.Shared.NextSingle() * 1.6f - 0.8f)
            * Numbers.Lerp(MinDrift, MaxDrift, Random.Shared.NextSingle());
        Rect.AnchoredPosition = from;
    }

    protected override void Update()
    {
        // Places on the screen are pixels.
        float scale = Object.Root.Get<Canvas>()!.Scale;
        var way = target!.ScreenPosition - Rect.ScreenPosition;
        speed += Acceleration * Time.Delta;
        float step = speed * Time.Delta * scale;
        if (way.Length() <= step)
        {
            onReached!(this);
            return;
        }
        drift *= MathF.Max(0, 1 - 2 * Time.Delta);
        Rect.AnchoredPosition += drift * Time.Delta + Vector2.Normalize(way) * step / scale;
    }
}
