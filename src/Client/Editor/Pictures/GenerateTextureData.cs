using System.Collections;
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;

namespace Pavuro.Client.Editor;

/// <summary>
/// Takes a screenshot from the main camera, without player names, tools and UI. Only one can be taken at a time. The component's object is
/// destroyed afterwards.
/// </summary>
public sealed class GenerateTextureData : Component
{
    const int Width = 920, Samples = 8;

    /// <summary>The last two contain the objects of a group that the builder has entered.</summary>
    const LayerFlags RenderLayers = LayerFlags.Default | LayerFlags.Water | LayerFlags.Player | LayerFlags.CamRotateTarget
        | LayerFlags.PlayerSelected;

    public static bool IsCreatingScreenShot => SessionState.Find<GenerateTextureData>() != null;

    /// <summary>Returns the image some frames later, as a PNG file.</summary>
    public void GenerateTextureDataCameraView(Action<byte[]> callback)
    {
        if (IsCreatingScreenShot)
        {
            Object.Destroy();
            Log.Error("Texture is being generated");
            return;
        }
        SessionState.Set(this);
        StartRoutine(TakePicture(QBGameControllerBase.MainCameraManager.Get<Camera>()!, callback));
    }

    IEnumerator TakePicture(Camera eye, Action<byte[]> callback)
    {
        var canvas = new RenderTexture(Width, (int)(Width / eye.Aspect), samples: Samples);
        Transform.Position = eye.Transform.Position;
        Transform.Rotation = eye.Transform.Rotation;
        var camera = Object.Add(new Camera
        {
            Clear = eye.Clear, Background = eye.Background, Sky = eye.Sky, FieldOfView = eye.FieldOfView, Aspect = eye.Aspect,
            Near = eye.Near, Far = eye.Far, CullingMask = (int)RenderLayers, Shadows = true, Target = canvas,
        });
        yield return Wait.EndOfFrame;

        byte[] png;
        try
        {
            var picture = canvas.Read();
            png = picture.EncodePng();
            picture.Destroy();
        }
        finally
        {
            camera.Enabled = false;
            camera.Target = null;
            canvas.Destroy();
            Object.Destroy();
        }
        callback(png);
    }
}
