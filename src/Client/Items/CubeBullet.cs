using Pavuro.Client.Session;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>A small spinning cube of some material, shown on a cube gun and in flight.</summary>
public sealed class CubeBullet : Component
{
    const float DegreesPerSecond = 300;

    public byte Material { get; private set; }

    public void SetCubeMaterial(byte id)
    {
        Material = id;
        Get<MeshFilter>()!.Mesh = QBMaterialRepository.Current.GetMaterial(id).Mesh;
        Get<MeshRenderer>()!.SharedMaterial = QBGameControllerBase.MaterialLoader.OrNull()?.CubeModelMaterial;
    }

    protected override void Update() => Transform.Rotate(Vector3.UnitY, DegreesPerSecond * Time.Delta);
}
