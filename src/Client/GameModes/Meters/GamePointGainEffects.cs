namespace Pavuro.Client.GameModes;

/// <summary>Lets the player's new crystals fly to their counter, one after another.</summary>
public abstract class GamePointGainEffects : Component
{
    /// <summary>Limits the number of visible crystals, however many the player gains.</summary>
    const int MaxQueued = 10;

    /// <summary>Seconds between two crystals.</summary>
    const float DelayMin = 0.1f, DelayMax = 0.2f;

    readonly List<GamePointGainEffect> idle = [], flying = [];
    int pending;
    float nextAt;

    /// <summary>Has a <see cref="GamePointGainEffect"/> component.</summary>
    public required SceneObject GainEffectTemplate { get; set; }

    /// <summary>Crystals that are flying or still waiting.</summary>
    protected int Coming => pending + flying.Count;

    /// <summary>Where the crystals start.</summary>
    protected virtual Vector2 Origin => Vector2.Zero;

    protected abstract Rect Goal { get; }

    protected override void OnDisable()
    {
        pending = 0;
        while (flying.Count > 0)
            Rest(flying[^1]);
    }

    protected override void Update()
    {
        if (pending > 0 && Time.Now >= nextAt)
            Launch();
    }

    protected void Enqueue(int amount) => pending = Math.Min(pending + amount, MaxQueued);

    /// <summary>Called when a crystal has arrived.</summary>
    protected abstract void OnReached();

    void Launch()
    {
        if (idle.Count == 0)
            idle.Add(GainEffectTemplate.Copy(Object).Get<GamePointGainEffect>()!);
        var effect = idle[^1];
        idle.RemoveAt(idle.Count - 1);
        flying.Add(effect);
        effect.Object.SetActive(true);
        effect.StartEffect(Origin, Goal, reached =>
        {
            Rest(reached);
            OnReached();
        });
        pending--;
        nextAt = Time.Now + Numbers.Lerp(DelayMin, DelayMax, Random.Shared.NextSingle());
    }

    void Rest(GamePointGainEffect effect)
    {
        flying.Remove(effect);
        idle.Add(effect);
        effect.Object.SetActive(false);
    }
}

/// <summary>Drifts sideways first, and then accelerates toward its target.</summary>
public sealed class GamePointGainEffect : Component
{
    /// <summary>Units per second squared, and units per second.</summary>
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
        // Screen positions are in pixels.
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
