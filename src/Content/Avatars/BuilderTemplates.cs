using Pavuro.Client.Avatars;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Builders' avatars.</summary>
public static class BuilderTemplates
{
    /// <summary>The local builder's avatar, with cameras.</summary>
    public static SceneObject Local() =>
        new("LocalBuilder") { Components = { new AvatarLocalBuildMode { CamerasTemplate = CameraTemplates.BuildMode() } } };

    /// <summary>A small cube, and a ray to the object that the builder is editing.</summary>
    internal static LaserPointer Pointer()
    {
        const float Size = 0.07f;
        // Hidden in screenshots that builders take.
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
