using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>The visible parts of an avatar: body, limbs, blinking and particles.</summary>
public abstract partial class QBAvatar
{
    const float HealingInterval = 1, HealingSeconds = 1.5f;
    static readonly Vector3 healingPlace = new(0, 0.6f, 0), bodyPlace = new(0, 0.03f, 0);

    ParticleSystem? healingParticles;
    QBTeam team = QBTeam.None;

    /// <summary>Null until the server has assigned one.</summary>
    public QBBody? Body { get; private set; }

    /// <summary>Null without a body.</summary>
    public AvatarLimbManager? LimbManager { get; private set; }

    /// <summary>Time when healing was last shown. Respawning also sets it, because restoring the health then isn't healing.</summary>
    protected float HealParticleSpawnTime { get; set; }

    public override void AddChild(QBWorldObjectClient child)
    {
        base.AddChild(child);
        if (child is not QBBody body)
            return;
        Body?.Detach();
        Body = body;
    }

    public override void TransferChild(int id)
    {
        base.TransferChild(id);
        if (GetChild(id) is QBBody body)
            AttachBody(body);
    }

    /// <param name="factor">From 0 (invisible) to 1.</param>
    public void SetTransparency(float factor) => Avatar.SetTransparency(factor);

    /// <summary>Shows the healing effect if the value has increased.</summary>
    public void TrySpawningHealParticles(float previous, float current)
    {
        if (current <= previous || Time.Now <= HealParticleSpawnTime + HealingInterval)
            return;
        HealParticleSpawnTime = Time.Now;
        if (healingParticles == null)
        {
            // It starts playing when it is created.
            healingParticles = TemplatePool.Instance.HealingParticles.Copy(WorldPosition + healingPlace, Quaternion.Identity)
                .Get<ParticleSystem>()!;
            healingParticles.Object.SetParent(SceneObject);
        }
        else
        {
            healingParticles.Play();
        }
        Body?.Blinker.StartBlinking(BlinkType.Healing, HealingSeconds);
    }

    /// <summary>Makes the limbs follow the view, late in every frame.</summary>
    public virtual void UpdateControllerLateUpdate()
    {
        if (!SceneObject.IsActive)
            return;
        LimbManager?.Hold(Hands.HeldDirection, Hands.AreBothHolding);
        LimbManager?.UpdateLimbRotations(Hands.LookDirection);
    }

    /// <summary>Call this once a frame, after the avatar has moved.</summary>
    internal void ShowState()
    {
        if (!SceneObject.IsActive)
            return;
        WearTeam();
        Body?.Blinker.DoBlinking();
    }

    /// <summary>Called when the avatar gets another body.</summary>
    protected virtual void AttachBody(QBBody body)
    {
        Body?.Detach();
        Body = body;
        (body.Position, body.Rotation) = (bodyPlace, Quaternion.Identity);
        PutOn(body);
        Hands.OnBodyChanged();
    }

    protected abstract AvatarLimbManager CreateLimbManager(QBBodyObject body);

    protected virtual void OnAnimationChange(object? record) => Body?.OnAnimationUpdate(record);

    /// <summary>Applies the team's color to the body.</summary>
    void WearTeam()
    {
        if (team == Avatar.Team)
            return;
        team = Avatar.Team;
        Body?.Wear(team);
        SceneObject.Get<AvatarFader>()?.OnPartsChanged();
    }

    void PutOn(QBBody body)
    {
        body.Attach(this, IsLocal);
        body.Blinker.SetPreviousHealth(Health.Value);
        body.Blinker.SetPreviousShield(Shield.Value);
        team = QBTeam.None;
        LimbManager = CreateLimbManager((QBBodyObject)body.Component!);
        LimbManager.OnEmoteStart += body.Accessories.OnMovement;
        body.Accessories.Changed += OnAccessoriesChanged;
        OnAccessoriesChanged();
    }

    void OnAccessoriesChanged()
    {
        SceneObject.Get<AvatarFader>()?.OnPartsChanged();
        SceneObject.Get<AvatarUIHandlerRemote>()?.Plate.HatHeight = Body!.Accessories.HatHeight;
    }

    void InitializeBody()
    {
        HealParticleSpawnTime = Time.Now;
        if (Body is { } body)
            PutOn(body);
        Animation.OnChange += OnAnimationChange;
        OnAnimationChange(Animation.Value);
        Health.OnChange += _ =>
        {
            Body?.Blinker.HealthChangeHandler(Health.Value);
            Avatar.OnHealthChange(Health.Value);
        };
        Shield.OnChange += _ => Body?.Blinker.ShieldChangeHandler(Shield.Value);
    }
}
