using Pavuro.Client.Cameras;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Creates the image of an item: a single world object in front of the sky.</summary>
public static class ImageGenerator
{
    /// <summary>The camera position relative to the center of an object that is two meters large: behind its left shoulder.</summary>
    const float UsualSize = 2;

    static readonly Vector3 eye = new(-2.4f, 2.6f, 3.8f);

    /// <summary>Returns a PNG file. The object isn't changed.</summary>
    public static byte[] CreateTextureFromData(QBWorldObjectClient wo)
    {
        var bounds = wo.GetLocalBounds(BoundsContext.Preview);
        float largest = Vectors.MaxComponent(bounds.Size * wo.Transform.Scale);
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
