using System.Collections;

namespace Pavuro.Client.Avatar;

/// <summary>Makes an avatar smaller or larger for a while. It wobbles on the way, and trembles when that is nearly over.</summary>
public sealed class SizeModifier : AvatarModifier
{
    /// <summary>The way is taken in so many jerks.</summary>
    const int Steps = 40;

    /// <summary>Shares of its usual size.</summary>
    const float Wobble = 0.25f, Tremble = 0.03f;

    AudioSource audioSource = null!;

    public float TimeToSize { get; set; } = 1.5f;

    /// <summary>Times its usual size.</summary>
    public float TargetSize { get; set; } = 1;

    /// <summary>After so many seconds it begins to tremble, faster and faster.</summary>
    public float SizeUnstableAfterSeconds { get; set; } = 28;

    public float UnstableSpeed { get; set; } = 10;

    public float SineStrength { get; set; } = 14;

    public required AudioClip GrowSound { get; set; }

    public required AudioClip ShrinkSound { get; set; }

    /// <summary>Renewed, it is steady again.</summary>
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

    protected override void End()
    {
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
            // The other way has begun.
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
