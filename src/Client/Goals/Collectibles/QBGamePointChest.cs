using System.Collections;
using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>A chest of crystals. Its size depends on their number.</summary>
[Kind(WorldObjectType.GamePointChest)]
public sealed class QBGamePointChest(WorldObjectTable data, WorldObjectMap worldObjects) : QBGamePoints(data, worldObjects)
{
    protected override float CullingRadius => 5;

    protected override Vector3 GridSize => new(2.6f, 2, 2.6f);

    QBGamePointChestObject Chest => (QBGamePointChestObject)Component!;

    public override void Initialize()
    {
        base.Initialize();
        SetSize();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        SetSize();
    }

    protected override IEnumerable<UseRequirement> CreateRequirements(SceneObject root) => [new LevelBasedUseRequirement { Root = root }];

    protected override void ShowTaken(bool comesBack)
    {
        Chest.ModelController.Open(staysGray: comesBack);
        Chest.Particles.Play();
    }

    protected override void ShowThere() => Chest.ModelController.Close();

    protected override void ShowDisabled() => Chest.ModelController.Disable();

    void SetSize() => Chest.VisualObject.Transform.LocalScale = new(MathF.Ceiling(Math.Min(GamePointRewardAmount, 100) / 25f) / 4);
}

public sealed class QBGamePointChestObject : ReachableObject
{
    public required ObjectParticleEmitterScript Particles { get; set; }

    /// <summary>Must not be on the object that culling deactivates, because the chest also disappears while it is out of view.</summary>
    public required GamePointChestModelController ModelController { get; set; }
}

/// <summary>Shows a chest of crystals closed, opening and open.</summary>
public sealed class GamePointChestModelController : Component
{
    Routine? fading;

    public required SceneObject ClosedMesh { get; set; }

    public required SceneObject OpenMesh { get; set; }

    public required AnimationPlayer OpeningAnimation { get; set; }

    /// <summary>Fades out after the chest was opened.</summary>
    public required MeshRenderer OpeningRenderer { get; set; }

    public required GreyOutObjectScript GreyOutScript { get; set; }

    /// <summary>Seconds after the chest was opened.</summary>
    public float FadeStartTime { get; set; }

    public float FadeEndTime { get; set; }

    /// <param name="staysGray">True if the chest will close again. Otherwise it disappears after showing its content.</param>
    public void Open(bool staysGray)
    {
        (ClosedMesh.ActiveSelf, OpenMesh.ActiveSelf) = (false, true);
        OpeningAnimation.Rewind("Open");
        OpeningAnimation.Play("Open");
        fading = StartRoutine(Fade(staysGray));
    }

    public void Close()
    {
        fading?.Stop();
        (ClosedMesh.ActiveSelf, OpenMesh.ActiveSelf) = (true, false);
        SetAlpha(1);
        GreyOutScript.GreyIn();
    }

    /// <summary>Hides the chest until it is closed again.</summary>
    public void Disable()
    {
        fading?.Stop();
        (ClosedMesh.ActiveSelf, OpenMesh.ActiveSelf) = (false, false);
        GreyOutScript.GreyOut();
    }

    IEnumerator Fade(bool staysGray)
    {
        yield return Wait.Seconds(FadeStartTime);
        if (staysGray)
        {
            GreyOutScript.GreyOut();
            yield break;
        }
        for (float left = FadeEndTime - FadeStartTime; left > 0; left -= Time.Delta)
        {
            SetAlpha(left / (FadeEndTime - FadeStartTime));
            yield return null;
        }
        OpenMesh.ActiveSelf = false;
    }

    void SetAlpha(float alpha) => OpeningRenderer.Material.Color = OpeningRenderer.Material.Color.WithAlpha(alpha);
}
