namespace Pavuro.Client.Avatar;

/// <summary>Flames, bubbles or flakes about an avatar. Those that fly when it is over may fly on.</summary>
public class ParticleModifier : AvatarModifier
{
    /// <summary>In which the shell grows and goes.</summary>
    const float ShellSeconds = 0.3f;

    bool isBlinking, isHidden;
    float shellSize;

    public ParticleSystem Particles { get; set; } = null!;

    /// <summary>Where they come from; none for the whole avatar.</summary>
    public BodyData.PartIndex? Bone { get; set; }

    /// <summary>How the body flashes meanwhile.</summary>
    public BlinkType? Blink { get; set; }

    /// <summary>What closes around the avatar as long as it lasts, if anything does.</summary>
    public Transform? Shell { get; set; }

    /// <summary>They stay where the avatar was when it ended, and don't follow it.</summary>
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
        // Once: another one may have begun to.
        if (isBlinking)
            Owner.Body.AvatarBlinker.OrNone()?.StopBlinking(Blink!.Value);
        isBlinking = false;
    }
}
