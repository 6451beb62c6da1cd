using Pavuro.Client.Cameras;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Takes the picture of an item: one thing of the world alone before the sky.</summary>
public static class ImageGenerator
{
    const int Size = 512;

    /// <summary>For a thing two metres large, from its middle: it is seen from behind its left shoulder.</summary>
    const float UsualSize = 2;

    const float FieldOfView = 35;

    static readonly Vector3 eye = new(-2.4f, 2.6f, 3.8f);

    /// <summary>As a PNG file. Nothing is moved, so whoever else works with the thing notices nothing.</summary>
    public static byte[] TakePicture(QBWorldObjectClient wo)
    {
        var bounds = wo.GetLocalBounds(BoundsContext.Preview);
        var extent = bounds.Size * wo.Transform.Scale;
        float largest = MathF.Max(extent.X, MathF.Max(extent.Y, extent.Z));
        var middle = wo.Transform.ToWorld(bounds.Center);
        var target = RenderTexture.Take(Size, Size, depthBits: 16, samples: 4);
        var camera = SceneObject.Create("ItemPicture").Add(new Camera
        {
            Enabled = false, CullingMask = (int)LayerFlags.Preview, Sky = MainCameraManager.Instance.Skybox, Fog = false, FieldOfView = FieldOfView, Aspect = 1,
            Near = 0.05f * MathF.Max(largest, 0.1f), Target = target,
        });
        camera.Transform.Position = middle + wo.Transform.DirectionToWorld(eye * (largest > 0 ? largest / UsualSize : 1));
        camera.Transform.LookAt(middle);

        var before = new List<(SceneObject Part, int Layer)>();
        Show(wo.SceneObject, (int)wo.PreviewLayerMask, before);
        try
        {
            camera.RenderNow();
        }
        finally
        {
            foreach (var (part, layer) in before)
                part.Layer = layer;
            camera.Target = null;
            camera.Object.Destroy();
        }
        var picture = target.Read();
        target.Return();
        byte[] png = picture.EncodePng();
        picture.Destroy();
        return png;
    }

    /// <summary>For this picture alone its parts lie where no other camera looks.</summary>
    static void Show(SceneObject part, int layers, List<(SceneObject, int)> before)
    {
        if (LayerUtil.HasFlags(layers, 1 << part.Layer) && part.Get<SelectionBox>() is null)
        {
            before.Add((part, part.Layer));
            part.Layer = LayerUtil.GetLayerNumber(LayerFlags.Preview);
        }
        foreach (var child in part.Children)
            Show(child, layers, before);
    }
}
