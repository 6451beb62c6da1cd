namespace Pavuro.Client.GameModes;

/// <summary>Lets crystals that the player gains fly to where they are counted, one after the other.</summary>
public abstract class GamePointGainEffects : Component
{
    /// <summary>However many he gains, no more than these are seen.</summary>
    const int MostQueued = 10;

    /// <summary>Seconds between two of them.</summary>
    const float DelayMin = 0.1f, DelayMax = 0.2f;

    readonly List<GamePointGainEffect> idle = [], flying = [];
    int pending;
    float nextAt;

    /// <summary>With a <see cref="GamePointGainEffect"/>.</summary>
    public required SceneObject GainEffectTemplate { get; set; }

    /// <summary>Those on their way, and those that follow.</summary>
    protected int Coming => pending + flying.Count;

    /// <summary>Where they begin.</summary>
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

    protected void Enqueue(int amount) => pending = Math.Min(pending + amount, MostQueued);

    /// <summary>One has come to its goal.</summary>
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
