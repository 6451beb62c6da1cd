using Pavuro.Client.Cameras;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>The visuals and sounds of a modifier on an avatar, until they have faded.</summary>
public abstract class AvatarModifier : Component
{
    /// <summary>The modifier types that use this effect.</summary>
    public AvatarModifierPackageType[] Types { get; set; } = [];

    /// <summary>Played when the effect starts.</summary>
    public AudioClip? StartSound { get; set; }

    /// <summary>Seconds for which the effect is still shown after it has ended, in case it starts again.</summary>
    public float Afterglow { get; set; }

    protected IAffectedAvatar Owner { get; private set; } = null!;

    protected bool IsActivated { get; private set; }

    /// <summary>Whether the avatar is shown in first-person view, where particles around it would block the view.</summary>
    protected bool IsBeforeEyes =>
        Owner.IsLocal && MainCameraManager.Instance.OrNull()?.CurrentCamera.OrNull()?.CameraType == CameraType.FirstPersonCamera;

    /// <summary>Time when the effect started or was renewed.</summary>
    protected float TimeStamp { get; private set; }

    /// <summary>Creates the effect for a modifier type; null for types without a visible effect.</summary>
    public static AvatarModifier? CreateFromType(AvatarModifierPackageType type)
    {
        if (type == AvatarModifierPackageType.Shielded)
            return TemplatePool.Instance.ShieldModifier.Object.Copy().Get<AvatarModifier>();
        foreach (var pool in EnumPoolManager.Current.Pools)
            if (pool.Template is AvatarModifier look && look.Types.Contains(type))
                return pool.Instantiate<AvatarModifier>();
        return null;
    }

    /// <summary>Called when the modifier was renewed.</summary>
    public virtual void ResetTimeStamp() => TimeStamp = Time.Now;

    public void Activate(IAffectedAvatar avatar)
    {
        (Owner, IsActivated, TimeStamp) = (avatar, true, Time.Now);
        Object.SetParent(avatar.Transform.Object, keepWorldPose: false);
        if (StartSound != null && Object.IsActive)
            Get<AudioSource>()?.PlayOnce(StartSound);
        OnActivated();
    }

    /// <summary>Fades the effect out and then destroys it. Immediate if it isn't visible.</summary>
    public void Deactivate()
    {
        IsActivated = false;
        if (Object.IsActive)
            OnDeactivated();
        else
            End();
    }

    public virtual void OnHealthChange(float health)
    {
    }

    public virtual void OnModeChange(SpawnRoleModeType mode)
    {
    }

    protected virtual void OnActivated()
    {
    }

    protected virtual void OnDeactivated() => End();

    /// <summary>Removes the effect completely.</summary>
    protected virtual void End() => Object.Destroy();

    /// <summary>A fading effect ends as soon as it isn't visible anymore.</summary>
    protected override void OnDisable()
    {
        if (!IsActivated && Owner is not null)
            End();
    }
}

/// <summary>The part of an avatar that these effects use.</summary>
public interface IAffectedAvatar
{
    Transform Transform { get; }

    QBBodyObject Body { get; }

    /// <summary>Whether it is the local player's avatar.</summary>
    bool IsLocal { get; }

    /// <summary>None if teams don't matter.</summary>
    QBTeam Team { get; }

    /// <summary>Size without any effects.</summary>
    float Size { get; }

    /// <summary>Sets the current size.</summary>
    void SetScale(float scale);
}
