using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Roles;
using Pavuro.Cubes;

namespace Pavuro.Client.Flow;

/// <summary>Renders an image of the player at an earlier position, from behind and in the same direction of view.</summary>
static class ReviveScreenshotGenerator
{
    const int Width = 768, Height = 432, Samples = 4;

    /// <summary>Seconds into the animation of a standing avatar.</summary>
    const float Pose = 0.01f;

    /// <summary>
    /// In meters: maximum distance from the head to the camera, distance that is good enough, height of the head, and free radius around
    /// the camera.
    /// </summary>
    const float Away = 4.5f, Near = 3, Head = 1.5f, Room = 0.3f;

    /// <summary>
    /// Directions in degrees, down and to the side: from behind, over a wall behind the player, under a ceiling, and past the player if
    /// there is no room for that.
    /// </summary>
    static readonly (float Down, float Aside)[] views =
        [(12, 0), (35, 0), (0, 0), (12, 50), (12, -50), (12, 100), (12, -100), (12, 180), (60, 0)];

    static readonly int visibleLayer = LayerUtil.GetLayerNumber(LayerFlags.Default),
        hiddenLayer = LayerUtil.GetLayerNumber(LayerFlags.Hidden);

    internal static Texture TakePicture(SafeSpotData spot, QBAvatar avatar)
    {
        var model = avatar.Body is { } body ? MakeModel(body, spot) : null;
        var main = MainCameraManager.Instance.MainCamera;
        var picture = new RenderTexture(Width, Height, samples: Samples);
        var photographer = SceneObject.Create("RevivePicture");
        (photographer.Transform.Position, photographer.Transform.Rotation) = FindView(spot, [avatar.Id]);
        // The dead avatar may be close, and its effects would surround the copy.
        var effects = avatar.SceneObject.GetAllBelow<Renderer>().ConvertAll(static part => (part.Object, part.Object.Layer));
        effects.ForEach(static part => part.Object.Layer = hiddenLayer);
        // The player may have fallen so far that everything at this position is culled.
        CullingApiWrapper.RenderNow(photographer.Add(new Camera
        {
            Enabled = false, Clear = CameraClear.Sky, Sky = main.Sky, Background = main.Background, FieldOfView = main.FieldOfView,
            Near = main.Near, Far = main.Far,
            CullingMask = (int)(LayerFlags.Default | LayerFlags.Water), Target = picture,
        }));
        effects.ForEach(static part => part.Object.Layer = part.Layer);
        photographer.Destroy();
        model.OrNull()?.Destroy();
        return picture;
    }

    /// <summary>Doesn't reuse the camera's position, because players with guns have a first-person view.</summary>
    static (Vector3 Position, Quaternion Rotation) FindView(SafeSpotData spot, HashSet<int> ignored)
    {
        var head = spot.Position + new Vector3(0, Head, 0);
        var (maxFree, best) = (float.NegativeInfinity, Quaternion.Identity);
        foreach (var (down, aside) in views)
        {
            var view = Rotations.FromAngles(down, Rotations.ToAngles(spot.CameraRotation).Y + aside, 0);
            float free = CameraCollision.FreeWay(head, head - Vector3.Transform(Vector3.UnitZ, view) * Away, Room, ignored);
            if (free > maxFree)
                (maxFree, best) = (free, view);
            if (maxFree >= Near)
                break;
        }
        return (head - Vector3.Transform(Vector3.UnitZ, best) * maxFree, best);
    }

    static SceneObject MakeModel(QBBody body, SafeSpotData spot)
    {
        var avatar = AvatarDouble.Of((QBBodyObject)body.Component!, stage: null);
        var (own, seen) = (Rotations.ToAngles(spot.Rotation), Rotations.ToAngles(spot.CameraRotation));
        avatar.Transform.SetPose(spot.Position, Rotations.FromAngles(own.X, seen.Y, own.Z));
        avatar.BoneAnimation.PlayAndPauseAt("Idle", Pose);
        LayerUtil.SetLayerRecursively(avatar.Transform, visibleLayer);
        return avatar.Object;
    }
}
