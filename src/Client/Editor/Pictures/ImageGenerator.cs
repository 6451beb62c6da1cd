using Pavuro.Client.Cameras;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Takes the picture of an item: one thing of the world alone before the sky.</summary>
public static class ImageGenerator
{
    /// <summary>For a thing two metres large, from its middle: it is seen from behind its left shoulder.</summary>
    const float UsualSize = 2;

    static readonly Vector3 eye = new(-2.4f, 2.6f, 3.8f);

    /// <summary>As a PNG file. Nothing is moved, so whoever else works with the thing notices nothing.</summary>
    public static byte[] CreateTextureFromData(QBWorldObjectClient wo)
    {
        var bounds = wo.GetLocalBounds(BoundsContext.Preview);
        float largest = Vectors.Largest(bounds.Size * wo.Transform.Scale);
        var middle = wo.Transform.ToWorld(bounds.Center);
        var picture = Studio.TakePicture(wo.SceneObject,
            part => LayerUtil.HasFlags(wo.PreviewLayerMask, 1 << part.Layer) && part.Get<SelectionBox>() is null,
            middle + wo.Transform.DirectionToWorld(eye * (largest > 0 ? largest / UsualSize : 1)), middle,
            MainCameraManager.Instance.Skybox);
        byte[] png = picture.EncodePng();
        picture.Destroy();
        return png;
    }
}
