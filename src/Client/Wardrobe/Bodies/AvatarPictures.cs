using Pavuro.Client.Avatar;

namespace Pavuro.Client.Wardrobe;

/// <summary>Takes pictures of avatars. Doubles stand model, far from everything, so that nobody notices.</summary>
static class AvatarPictures
{
    /// <summary>Seconds for which what flies about them has done so.</summary>
    const float Ahead = 2;

    static readonly Vector3 studio = new(1000, 1000, 1000);

    /// <summary>For the choice between several.</summary>
    internal static Texture TakeHead(QBBody body) =>
        Take(body, "Idle", 0.01f, isBare: false, from: new(-0.75f, 1.85f, 2.2f), at: new(0, 1.62f, 0));

    /// <summary>In the middle of a step, from head to foot.</summary>
    /// <param name="isBare">Without what it wears.</param>
    internal static Texture TakeWhole(QBBody body, bool isBare) =>
        Take(body, "Walk", 0.16f, isBare, from: new(-1.9f, 2.1f, 3.8f), at: new(0, 1.08f, 0));

    /// <param name="from">From between its feet: to its left, up and ahead.</param>
    static Texture Take(QBBody body, string movement, float seconds, bool isBare, Vector3 from, Vector3 at)
    {
        var model = Figurant.Of((QBBodyObject)body.Component!, null);
        // As it stands on the platform, where the sun shines on its face.
        model.Transform.SetPose(studio, Rotations.FromAngles(0, 180, 0));
        if (isBare)
            model.Accessories.Wear([]);
        model.BoneAnimation.PlayAndPauseAt(movement, seconds);
        foreach (var particles in model.Object.GetAllBelow<ParticleSystem>())
            particles.Simulate(Ahead, withChildren: false);
        var picture = AvatarLight.TakeInDaylight(() =>
            Studio.TakePicture(model.Object, static _ => true, model.Transform.ToWorld(from), model.Transform.ToWorld(at)));
        model.Object.Destroy();
        return picture;
    }
}
