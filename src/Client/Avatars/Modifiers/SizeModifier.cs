using System.Collections;

namespace Pavuro.Client.Avatars;

/// <summary>
/// Temporarily changes the size of an avatar. The size wobbles during the change, and trembles shortly before the effect ends.
/// </summary>
public sealed class SizeModifier : AvatarModifier
{
    /// <summary>Number of steps in which the size changes.</summary>
    const int Steps = 40;

    /// <summary>Fractions of the normal size.</summary>
    const float Wobble = 0.25f, Tremble = 0.03f;

    AudioSource audioSource = null!;
    bool hasEnded;

    public float TimeToSize { get; set; } = 1.5f;

    /// <summary>Relative to the normal size.</summary>
    public float TargetSize { get; set; } = 1;

    /// <summary>Seconds until the size starts to tremble, with increasing frequency.</summary>
    public float SizeUnstableAfterSeconds { get; set; } = 28;

    public float UnstableSpeed { get; set; } = 10;

    public float SineStrength { get; set; } = 14;

    public required AudioClip GrowSound { get; set; }

    public required AudioClip ShrinkSound { get; set; }

    /// <summary>Stops the trembling when the effect is renewed.</summary>
    public override void ResetTimeStamp()
    {
        base.ResetTimeStamp();
        SetSize(TargetSize);
    }

    protected override void OnCreate() => audioSource = Get<AudioSource>()!;

    protected override void OnActivated()
    {
        if (Object.IsActive)
            StartRoutine(Change(1, TargetSize));
        else
            SetSize(TargetSize);
    }

    protected override void OnDeactivated() => StartRoutine(Change(TargetSize, 1));

    /// <summary>Called again when the object is destroyed. By then, another effect may already have set the size.</summary>
    protected override void End()
    {
        if (hasEnded)
            return;
        hasEnded = true;
        SetSize(1);
        base.End();
    }

    protected override void OnDisable()
    {
        if (IsActivated)
            SetSize(TargetSize);
        base.OnDisable();
    }

    protected override void Update()
    {
        float seconds = Time.Now - TimeStamp - SizeUnstableAfterSeconds;
        if (!IsActivated || seconds <= 0)
            return;
        UnstableSpeed += Time.Delta;
        SetSize(TargetSize + Tremble * (1 - MathF.Sin(seconds * UnstableSpeed)));
    }

    IEnumerator Change(float from, float to)
    {
        audioSource.PlayOnce(to > from ? GrowSound : ShrinkSound);
        bool isActivated = IsActivated;
        for (float seconds = 0; seconds < TimeToSize; seconds += Time.Delta)
        {
            // The opposite change has started.
            if (isActivated != IsActivated)
                yield break;
            float way = seconds / TimeToSize;
            SetSize(Numbers.MoveTowards(from, to, MathF.Round(way * Steps) / Steps) + Wobble * (1 - MathF.Sin(SineStrength * way)));
            yield return null;
        }
        SetSize(to);
        if (!IsActivated)
            End();
    }

    void SetSize(float size) => Owner.SetScale(Owner.Size * size);
}
