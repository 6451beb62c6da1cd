using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>The glow of a mutant. Mutants damage players that they touch. The mutant's own client reports this.</summary>
public sealed class MutantModifier : ParticleModifier
{
    /// <summary>Relative to the radius of the body.</summary>
    const float Reach = 2;

    [OutlivesSessions("Only contains elements during a query.")]
    static readonly Collider[] touched = new Collider[32];

    float nextTouch;

    protected override void Update()
    {
        base.Update();
        if (!IsActivated || !Owner.IsLocal || Time.Now < nextTouch)
            return;
        nextTouch = Time.Now + TunedFrame.Seconds;
        float radius = AvatarMotor.Radius * Reach * Owner.Transform.Scale.Y;
        int count = Colliders.OverlapSphere(Owner.Transform.Position, radius, (int)LayerFlags.Player, touched);
        foreach (var collider in touched.AsSpan(0, count))
            if (collider.Object.Get<IAffectedAvatar>() is { IsLocal: false })
                collider.Object.Get<InteractionDataHandlerBase>()?.HandleInteraction(new(InteractionPackageType.MutantHit), local: false);
        Array.Clear(touched, 0, count);
    }
}
