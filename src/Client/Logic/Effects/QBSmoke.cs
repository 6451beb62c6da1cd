using Pavuro.Client.Avatars;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Emits smoke, unless logic switches it off.</summary>
[Kind(WorldObjectType.Smoke)]
public sealed class QBSmoke : QBLogicObject
{
    const float LengthCullingScale = 1.5f;

    /// <summary>Fraction of a particle's lifetime after which the wind has its full effect.</summary>
    const float WindStart = 0.05f;

    readonly ParticleSystem smoke;

    public QBSmoke(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        smoke = TemplatePool.Instance.ParticleFluffySmoke.Copy(SceneObject).Get<ParticleSystem>()!;
        // Smoke that comes into view again must not start from nothing.
        (smoke.Emits, smoke.StartsPrewarmed) = (false, true);
    }

    public override void Initialize()
    {
        base.Initialize();
        SetProperties();
        OnInputStateChanged();
        smoke.Play();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        SetProperties();
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        smoke.Clear();
    }

    public override void OnInputStateChanged() => smoke.Emits = InputState;

    void SetProperties()
    {
        var color = GetSetting<float[]>("color");
        smoke.StartColor = new(color[0], color[1], color[2], color[3]);
        var (length, wind) = (GetSetting<float>("length"), GetSetting<float>("wind"));
        smoke.LifetimeFactor = length / (wind + 1) / smoke.Lifetime.Max;
        smoke.ForceX = Curve.Linear((0, 0), (WindStart, wind));
        SetupCulling(smoke.Object, length * LengthCullingScale);
    }
}
