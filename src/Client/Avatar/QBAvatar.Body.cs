using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>What is seen of an avatar: its body with the limbs, and what flashes and sparkles about it.</summary>
public abstract partial class QBAvatar
{
    const float HealingInterval = 1, HealingSeconds = 1.5f;
    static readonly Vector3 healingPlace = new(0, 0.6f, 0), bodyPlace = new(0, 0.03f, 0);

    ParticleSystem? healingParticles;
    QBTeam team = QBTeam.None;

    /// <summary>None before the server has given it one.</summary>
    public QBBody? Body { get; private set; }

    /// <summary>None without a body.</summary>
    public AvatarLimbManager? LimbManager { get; private set; }

    /// <summary>The last time at which it was seen to be healed. Whoever begins anew sets it: that is no healing.</summary>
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

    /// <param name="factor">From 0, invisible, to 1.</param>
    public void SetTransparency(float factor) => Avatar.SetTransparency(factor);

    /// <summary>Shows that the avatar is better off than before.</summary>
    public void TrySpawningHealParticles(float previous, float current)
    {
        if (current <= previous || Time.Now <= HealParticleSpawnTime + HealingInterval)
            return;
        HealParticleSpawnTime = Time.Now;
        if (healingParticles == null)
        {
            // It plays when it is made.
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

    /// <summary>Late in every frame: the limbs follow the view.</summary>
    public virtual void UpdateControllerLateUpdate()
    {
        if (!SceneObject.IsActive)
            return;
        LimbManager?.Hold(Hands.HeldDirection, Hands.AreBothHolding);
        LimbManager?.UpdateLimbRotations(Hands.LookDirection);
    }

    /// <summary>Once a frame, when it has its place.</summary>
    internal void ShowState()
    {
        if (!SceneObject.IsActive)
            return;
        WearTeam();
        Body?.Blinker.DoBlinking();
    }

    /// <summary>It wears another one from now on.</summary>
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

    /// <summary>Teams are told apart from afar.</summary>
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
