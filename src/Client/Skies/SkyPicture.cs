namespace Pavuro.Client.Skies;

/// <summary>Takes pictures of this world under the theme that it shows at the moment.</summary>
static class SkyPicture
{
    /// <summary>A little downwards: half sky, half world.</summary>
    const float Pitch = 2;

    /// <summary>From where a camera stands. Whoever has it returns it.</summary>
    public static RenderTexture Take(Camera camera, int width, int height)
    {
        var picture = RenderTexture.Take(width, height);
        var eye = SceneObject.Create("Eye", camera.Object).Add(new Camera { Enabled = false, Target = picture, Near = camera.Near,
            Far = camera.Far, CullingMask = camera.CullingMask & ~(int)(LayerFlags.Logic | LayerFlags.HudObjects) });
        eye.Transform.SetPose(camera.Transform.Position, Rotations.FromAngles(Pitch, Rotations.ToAngles(camera.Transform.Rotation).Y, 0));
        eye.RenderNow();
        eye.Object.Destroy();
        return picture;
    }
}
