using Pavuro.Client.Session;
using Pavuro.Client.Themes;

namespace Pavuro.Client.ThemeScreens;

/// <summary>Renders images of the world with the current theme.</summary>
static class SkyPicture
{
    /// <summary>Looks slightly down, so that half of the image shows the sky and half the world.</summary>
    const float Pitch = 2;

    /// <summary>Minimum height above the water, because there is no sky below it.</summary>
    const float MinHeight = 2;

    /// <summary>Uses the position of the given camera, but above the water. The caller has to return the texture.</summary>
    public static RenderTexture Take(Camera camera, int width, int height)
    {
        var picture = RenderTexture.Take(width, height);
        var eye = SceneObject.Create("Eye", camera.Object).Add(new Camera { Enabled = false, Target = picture, Near = camera.Near,
            Far = camera.Far, CullingMask = camera.CullingMask & ~(int)(LayerFlags.Logic | LayerFlags.HudObjects) });
        var position = camera.Transform.Position;
        if (QBGameControllerBase.WaterPlaneManager.OrNull() is { IsActive: true } water)
            position.Y = MathF.Max(position.Y, water.WaterLevel + MinHeight);
        eye.Transform.SetPose(position, Rotations.FromAngles(Pitch, Rotations.ToAngles(camera.Transform.Rotation).Y, 0));
        eye.RenderNow();
        eye.Object.Destroy();
        return picture;
    }
}
