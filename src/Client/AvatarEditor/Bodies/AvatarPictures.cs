using Pavuro.Client.Avatars;

namespace Pavuro.Client.AvatarEditor;

/// <summary>Renders images of avatars. Uses copies far from everything else, so that nothing in the world changes.</summary>
static class AvatarPictures
{
    /// <summary>The number of seconds for which particles are simulated in advance.</summary>
    const float WarmupSeconds = 2;

    /// <summary>The visible height in meters at the position of an avatar without a hat.</summary>
    const float PictureHeight = 2.9f;

    static readonly Vector3 studio = new(1000, 1000, 1000);

    /// <summary>For the list of avatars.</summary>
    internal static Texture TakeHead(QBBody body) => Take(Pose(body, "Idle", 0.01f), from: new(-0.75f, 1.85f, 2.2f), at: new(0, 1.62f, 0));

    /// <summary>A full-length image in the middle of a step.</summary>
    internal static Texture TakeWhole(QBBody body)
    {
        // The camera is farther away from avatars with tall hats.
        float distance = 1 + body.Accessories.HatHeight / PictureHeight;
        return Take(Pose(body, "Walk", 0.16f), from: new Vector3(-1.9f, 2.1f, 3.8f) * distance, at: new Vector3(0, 1.08f, 0) * distance);
    }

    /// <summary>Like <see cref="TakeWhole"/>, but without accessories, because the avatar is sold without them.</summary>
    /// <param name="callback">Receives the texture at the end of the frame, and owns it.</param>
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
        var model = AvatarDouble.Of((QBBodyObject)body.Component!, null);
        // The same direction as on the platform, where the sun lights its face.
        model.Transform.SetPose(studio, Rotations.FromAngles(0, 180, 0));
        model.BoneAnimation.PlayAndPauseAt(movement, seconds);
        foreach (var particles in model.Object.GetAllBelow<ParticleSystem>())
            particles.Simulate(WarmupSeconds, withChildren: false);
        return model;
    }

    /// <param name="from">Relative to the point between its feet: left, up and forward.</param>
    static Texture Take(QBBodyObject model, Vector3 from, Vector3 at)
    {
        var picture = AvatarLight.TakeInDaylight(() =>
            Studio.TakePicture(model.Object, static _ => true, model.Transform.ToWorld(from), model.Transform.ToWorld(at)));
        model.Object.Destroy();
        return picture;
    }
}
