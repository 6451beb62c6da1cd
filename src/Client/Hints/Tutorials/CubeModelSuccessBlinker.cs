using Pavuro.Client.World;

namespace Pavuro.Client.Hints;

/// <summary>Lets the practice model flash green when something was done right.</summary>
public sealed class CubeModelSuccessBlinker : BlinkerBase
{
    const float Rate = 2;

    static readonly Color green = new(0, 1, 0, 0.35f);

    QBCubeModelBase model = null!;

    public void Initialize(QBCubeModelBase model, Material material)
    {
        (this.model, BlinkMaterial, LayerMask) = (model, material, LayerUtil.GetLayerNumber(LayerFlags.CamRotateTarget));
        Blinkers.Add(BlinkType.OnBoardingCubeModelSuccess, new(Rate, BlinkMaterial, green));
        Visible = true;
    }

    /// <summary>Its meshes change with its cubes.</summary>
    protected override void BeforeDraw() => MeshFilters = model.MeshFilters;
}
