using Pavuro.Client.Cameras;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>What is seen and heard of something that acts on an avatar, until it has faded.</summary>
public abstract class AvatarModifier : Component
{
    /// <summary>The effects that look like this.</summary>
    public AvatarModifierPackageType[] Types { get; set; } = [];

    /// <summary>Heard when it begins.</summary>
    public AudioClip? StartSound { get; set; }

    /// <summary>Seconds for which it is still shown when it has ended, in case it begins anew.</summary>
    public float Afterglow { get; set; }

    protected IAffectedAvatar Owner { get; private set; } = null!;

    protected bool IsActivated { get; private set; }

    /// <summary>Its player looks out of the avatar's own eyes: what flies about them would fill the view.</summary>
    protected bool IsBeforeEyes =>
        Owner.IsLocal && MainCameraManager.Instance.OrNone()?.CurrentCamera.OrNone()?.CameraType == CameraType.FirstPersonCamera;

    /// <summary>When it began or was renewed.</summary>
    protected float TimeStamp { get; private set; }

    /// <summary>A new one, as the templates show that type. Null for a type that has no template: players don't see it.</summary>
    public static AvatarModifier? CreateFromType(AvatarModifierPackageType type)
    {
        if (type == AvatarModifierPackageType.Shielded)
            return TemplatePool.Instance.ShieldModifier.Object.Copy().Get<AvatarModifier>();
        foreach (var pool in EnumPoolManager.Current.Pools)
            if (pool.Template is AvatarModifier look && look.Types.Contains(type))
                return pool.Instantiate<AvatarModifier>();
        return null;
    }

    /// <summary>It begins anew.</summary>
    public virtual void ResetTimeStamp() => TimeStamp = Time.Now;

    public void Activate(IAffectedAvatar avatar)
    {
        (Owner, IsActivated, TimeStamp) = (avatar, true, Time.Now);
        Object.SetParent(avatar.Transform.Object, keepWorldPose: false);
        if (StartSound != null && Object.IsActive)
            Get<AudioSource>()?.PlayOnce(StartSound);
        OnActivated();
    }

    /// <summary>It fades, and destroys its object then; at once where nobody sees it.</summary>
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

    /// <summary>Leaves nothing on the avatar.</summary>
    protected virtual void End() => Object.Destroy();

    /// <summary>Who fades and isn't seen any more is through.</summary>
    protected override void OnDisable()
    {
        if (!IsActivated && Owner is not null)
            End();
    }
}

/// <summary>An avatar as those effects see it.</summary>
public interface IAffectedAvatar
{
    Transform Transform { get; }

    QBBodyObject Body { get; }

    /// <summary>Of the player at this machine.</summary>
    bool IsLocal { get; }

    /// <summary>None where teams don't matter.</summary>
    QBTeam Team { get; }

    /// <summary>How large it is when nothing acts on it.</summary>
    float Size { get; }

    /// <summary>How large it is now.</summary>
    void SetScale(float scale);
}
