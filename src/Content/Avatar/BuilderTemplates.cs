using Pavuro.Client.Avatar;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The figures by which builders are in the world.</summary>
public static class BuilderTemplates
{
    /// <summary>The player's own: with cameras.</summary>
    public static SceneObject Local() =>
        new("LocalBuilder") { Components = { new AvatarLocalBuildMode { CamerasTemplate = CameraTemplates.BuildMode() } } };

    /// <summary>A small cube, and a ray to what its builder works on.</summary>
    internal static LaserPointer Pointer()
    {
        const float Size = 0.07f;
        // On no picture that builders take.
        int layer = LayerUtil.GetLayerNumber(LayerFlags.HudObjects);
        var cube = new MeshRenderer { Shadows = ShadowMode.Off };
        var beam = new LineRenderer { SharedMaterial = Kit.Glow("beam", Color.White), Width = 0.05f, Enabled = false };
        var pointer = new LaserPointer { Cube = cube, Beam = beam, InsertingMaterial = Plain(Paint.Green),
            TransformingMaterial = Plain(Paint.Yellow), DeleteMaterial = Plain(Paint.Red) };
        _ = new SceneObject("LaserPointer")
        {
            Layer = layer,
            Components = { pointer, beam },
            Children = { new SceneObject("Cube") { Layer = layer, Transform = { LocalScale = new(Size) },
                Components = { new MeshFilter { Mesh = Shapes.Cube }, cube } } },
        };
        return pointer;

        static Material Plain(Color color) => new("Lit") { Color = color };
    }
}
