using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.SpawnRoles;
using Pavuro.Cubes;

namespace Pavuro.Client.Flow;

/// <summary>Takes a picture of a place as the player saw it when he stood there.</summary>
static class ReviveScreenshotGenerator
{
    const int Width = 768, Height = 432, Samples = 4;

    /// <summary>Seconds into the movement of somebody who stands.</summary>
    const float Pose = 0.01f;

    static readonly int visibleLayer = LayerUtil.GetLayerNumber(LayerFlags.Default);

    /// <param name="body">Stands there; none where it would hide the view.</param>
    internal static Texture TakePicture(SafeSpotData spot, QBBody? body)
    {
        var model = body is null ? null : MakeModel(body, spot);
        var main = MainCameraManager.Instance.MainCamera;
        var picture = new RenderTexture(Width, Height, samples: Samples);
        var photographer = SceneObject.Create("RevivePicture");
        (photographer.Transform.Position, photographer.Transform.Rotation) = (spot.CameraPosition, spot.CameraRotation);
        // He may have fallen so far that nothing of it is in his sight any more.
        CullingApiWrapper.RenderNow(photographer.Add(new Camera
        {
            Enabled = false, Clear = CameraClear.Sky, Sky = main.Sky, Background = main.Background, FieldOfView = main.FieldOfView,
            Near = main.Near, Far = main.Far,
            CullingMask = (int)(LayerFlags.Default | LayerFlags.Water), Target = picture,
        }));
        photographer.Destroy();
        model.OrNone()?.Destroy();
        return picture;
    }

    /// <summary>A copy of what the player wears, without what he holds and what acts on him.</summary>
    static SceneObject MakeModel(QBBody body, SafeSpotData spot)
    {
        var (own, seen) = (Rotations.ToAngles(spot.Rotation), Rotations.ToAngles(spot.CameraRotation));
        var copy = body.SceneObject.Copy(spot.Position, Rotations.FromAngles(own.X, seen.Y, own.Z));
        foreach (var look in copy.GetAllBelow<AvatarModifier>(includeInactive: true))
            look.Object.SetActive(false);
        copy.Get<BoneAnimation>()!.PlayAndPauseAt("Idle", Pose);
        foreach (var component in copy.GetAllBelow<Component>(includeInactive: true))
            if (component is not Renderer)
                component.Enabled = false;
        LayerUtil.SetLayerRecursively(copy.Transform, visibleLayer);
        return copy;
    }
}
