using Pavuro.Client.Avatar;

namespace Pavuro.Client.Wardrobe;

/// <summary>Takes pictures of avatars. Doubles stand model, far from everything, so that nobody notices.</summary>
static class AvatarPictures
{
    /// <summary>Seconds for which what flies about them has done so.</summary>
    const float Ahead = 2;

    /// <summary>Metres from edge to edge, where somebody without a hat stands.</summary>
    const float PictureHeight = 2.9f;

    static readonly Vector3 studio = new(1000, 1000, 1000);

    /// <summary>For the choice between several.</summary>
    internal static Texture TakeHead(QBBody body) => Take(Pose(body, "Idle", 0.01f), from: new(-0.75f, 1.85f, 2.2f), at: new(0, 1.62f, 0));

    /// <summary>In the middle of a step, from his hat to his feet.</summary>
    internal static Texture TakeWhole(QBBody body)
    {
        // Seen from farther away the higher it is.
        float distance = 1 + body.Accessories.HatHeight / PictureHeight;
        return Take(Pose(body, "Walk", 0.16f), from: new Vector3(-1.9f, 2.1f, 3.8f) * distance, at: new Vector3(0, 1.08f, 0) * distance);
    }

    /// <summary>As it is sold: as <see cref="TakeWhole"/>, but without what it wears.</summary>
    /// <param name="callback">Gets the picture at the end of the frame, and owns it.</param>
    internal static void TakeBare(QBBody body, Action<Texture> callback)
    {
        var model = Pose(body, "Walk", 0.16f);
        model.Accessories.Wear([]);
        LayerUtil.SetLayerRecursively(model.Transform, LayerUtil.GetLayerNumber(LayerFlags.PlayerSelected));
        ScreenShotGenerator.Generate(model.Object, new(-1.9f, 1.02f, 3.8f), Vector3.Zero, (Texture picture) =>
        {
            model.Object.Destroy();
            callback(picture);
        }, clone: false, AvatarLight.TakeInDaylight);
    }

    static QBBodyObject Pose(QBBody body, string movement, float seconds)
    {
        var model = Figurant.Of((QBBodyObject)body.Component!, null);
        // As it stands on the platform, where the sun shines on its face.
        model.Transform.SetPose(studio, Rotations.FromAngles(0, 180, 0));
        model.BoneAnimation.PlayAndPauseAt(movement, seconds);
        foreach (var particles in model.Object.GetAllBelow<ParticleSystem>())
            particles.Simulate(Ahead, withChildren: false);
        return model;
    }

    /// <param name="from">From between its feet: to its left, up and ahead.</param>
    static Texture Take(QBBodyObject model, Vector3 from, Vector3 at)
    {
        var picture = AvatarLight.TakeInDaylight(() =>
            Studio.TakePicture(model.Object, static _ => true, model.Transform.ToWorld(from), model.Transform.ToWorld(at)));
        model.Object.Destroy();
        return picture;
    }
}
