using Pavuro.Client.World;

namespace Pavuro.Client.Hints;

/// <summary>Makes the practice model flash green when a task was completed.</summary>
public sealed class FirstTimeCubeModelBlinker : BlinkerBase
{
    const float Interval = 2;

    static readonly Color green = new(0, 1, 0, 0.2f);

    QBCubeModelBase targetCubeModelBase = null!;

    public void Initialize(Material material, QBCubeModelBase model)
    {
        (targetCubeModelBase, BlinkMaterial, Layer) = (model, material, LayerUtil.GetLayerNumber(LayerFlags.CamRotateTarget));
        Blinkers.Add(BlinkType.OnBoardingCubeModelSuccess, new(Interval, BlinkMaterial, green));
        Visible = true;
    }

    protected override void LateUpdate() => DoBlinking();

    /// <summary>The meshes change with the cubes.</summary>
    protected override void BeforeDraw() => MeshFilters = targetCubeModelBase.MeshFilters;
}
