namespace Pavuro.Client.Avatars;

/// <summary>Flames, bubbles or flakes around an avatar. Existing particles can remain after the effect has ended.</summary>
public class ParticleModifier : AvatarModifier
{
    /// <summary>Seconds in which the shell grows and shrinks.</summary>
    const float ShellSeconds = 0.3f;

    bool isBlinking, isHidden;
    float shellSize;

    public ParticleSystem Particles { get; set; } = null!;

    /// <summary>The body part that emits the particles; null for the whole avatar.</summary>
    public BodyData.PartIndex? Bone { get; set; }

    /// <summary>How the body blinks during the effect.</summary>
    public BlinkType? Blink { get; set; }

    /// <summary>A shell around the avatar while the effect is active.</summary>
    public Transform? Shell { get; set; }

    /// <summary>Whether the particles stay where the avatar was when the effect ended.</summary>
    public bool StaysBehind { get; set; }

    protected override void OnActivated()
    {
        if (Bone is { } bone)
            Object.SetParent(Owner.Body.BodyData.GetPartBone(bone).Object, keepWorldPose: false);
        if (Blink is { } blink)
            Owner.Body.AvatarBlinker.StartBlinking(blink, float.PositiveInfinity);
        isBlinking = Blink is not null;
    }

    protected override void OnDeactivated()
    {
        StopBlinking();
        if (StaysBehind)
            Object.SetParent(null);
        Particles.Stop();
        Get<AudioSource>()?.Stop();
    }

    protected override void End()
    {
        StopBlinking();
        base.End();
    }

    protected override void Update()
    {
        shellSize = Numbers.MoveTowards(shellSize, IsActivated ? 1 : 0, Time.Delta / ShellSeconds);
        Shell?.LocalScale = new(shellSize);
        if (isHidden != IsBeforeEyes)
        {
            isHidden = !isHidden;
            foreach (var particles in Object.GetAllBelow<ParticleSystem>())
                particles.Object.Layer = LayerUtil.GetLayerNumber(isHidden ? LayerFlags.Hidden : LayerFlags.Default);
        }
        if (!IsActivated && Particles.Count == 0)
            End();
    }

    void StopBlinking()
    {
        // Only once, because another effect may have started blinking since.
        if (isBlinking)
            Owner.Body.AvatarBlinker.OrNull()?.StopBlinking(Blink!.Value);
        isBlinking = false;
    }
}
