using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Social;

namespace Pavuro.Client.Avatars;

/// <summary>
/// An icon above players who are typing a message to nearby players. It is gray if the local player is too far away to receive it.
/// </summary>
public sealed class SayChatBubbleHandler : Component
{
    const float Size = 0.21f;

    static readonly Color near = Color.White, far = new(100 / 255f, 100 / 255f, 100 / 255f, 100 / 255f);

    int ownerActorNr = -1;
    bool isTyping;

    public required Billboard Sign { get; set; }

    public void Initialize(int owner) => ownerActorNr = owner;

    // Players who leave before they play were never visible. Neither this nor OnDestroy is called for them.
    protected override void OnCreate()
    {
        Sign.SharedMaterial = SessionState.Get<PerSession>().Material;
        Sign.Shapes = [BillboardShape.Box(-Size, -Size, Size, Size, near)];
        Sign.Enabled = false;
        SayChatBubbleVisibilityManager.OnSayChatIndicatorVisibilityChange += SetSayBubbleIndicatorVisibility;
    }

    protected override void Update()
    {
        if (!Sign.Enabled)
            return;
        bool isHeard = Vector3.Distance(QBGameControllerBase.SpawnRoleDataMediatorLocal.Position.Value, Transform.Position)
            < ChatText.HearingDistance;
        Sign.Shapes[0].Color = isHeard ? near : far;
    }

    /// <summary>Builders are inactive while they are out of view.</summary>
    protected override void OnEnable() => Sign.Enabled = isTyping;

    protected override void OnDisable() => Sign.Enabled = false;

    protected override void OnDestroy() =>
        SayChatBubbleVisibilityManager.OnSayChatIndicatorVisibilityChange -= SetSayBubbleIndicatorVisibility;

    void SetSayBubbleIndicatorVisibility(int actorNr, bool isVisible)
    {
        if (actorNr != ownerActorNr)
            return;
        isTyping = isVisible;
        Sign.Enabled = isVisible && Object.IsActive;
    }

    /// <summary>The material that all players share.</summary>
    sealed class PerSession
    {
        public Material Material { get; } = new("Particle") { Name = "Say", MainTexture = Assets.Texture("icons/chat") };
    }
}
