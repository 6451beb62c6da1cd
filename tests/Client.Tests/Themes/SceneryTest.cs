/*
 * Checks scenery that follows the camera, animated materials, a streamed sky texture and the
 * cropping of theme images. Each test builds its objects in code, runs frames and compares the
 * resulting positions or material values. The sky test also needs a local server and therefore
 * waits with Until for the download.
 */
using System.Numerics;
using Pavuro.Client.Tests.Foundation;
using Pavuro.Client.Themes;
using Pavuro.Client.ThemeScreens;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Themes;

/// <summary>Skies and scenery that work without a running game.</summary>
public sealed class SceneryTest : FoundationFixture
{
    [Fact]
    public void DistantScenery_CameraMovesAndTurns_KeepsItsDistance()
    {
        var camera = SceneObject.Create("Eye").Add(new Camera());
        camera.Transform.Position = new(5, 2, 0);
        var hills = SceneObject.Create("Hills", camera.Object);
        // Relative to the camera at (5, 2, 0), this puts the hills at (5, 0, 100) in the world.
        hills.Transform.LocalPosition = new(0, -2, 100);
        hills.Add(new Horizon());
        var sun = SceneObject.Create("Sun").Add(new Light { Kind = LightKind.Directional });
        sun.Transform.Rotation = Rotations.FromAngles(40, 30, 0);
        var face = SceneObject.Create("Face");
        camera.Object.Add(new SunPlane { MainLight = sun, Plane = face });
        Loop.Frame(0.02f);
        camera.Transform.Position = new(50, 10, 7);
        camera.Transform.Rotation = Rotations.FromAngles(0, 90, 0);
        Loop.Frame(0.02f);
        camera.RenderNow();

        // The hills keep their offset of (0, -2, 100) from the camera at (50, 10, 7) but don't
        // turn with it, although they were created as its child.
        AssertNear(new(50, 8, 107), hills.Transform.Position);
        // The plane stands 30 units from the camera towards the sun, against the direction of the
        // light, with its up axis along that direction.
        AssertNear(camera.Transform.Position - 30 * sun.Transform.Forward, face.Transform.Position);
        AssertNear(sun.Transform.Forward, face.Transform.Up);
        camera.Object.Destroy();
        Loop.Frame(0.02f);
        Loop.Frame(0.02f);
        Assert.True(hills.IsDestroyed);
    }

    [Fact]
    public void MaterialAnimators_Enabled_AnimateUntilDisabled()
    {
        var (lava, spring) = (new Material("Lit"), new Material("Lit"));
        MaterialAnimator[] animators = [new LavaAnimator { TargetMaterial = lava }, new BouncyAnimator { TargetMaterial = spring }];
        foreach (var animator in animators)
            SceneObject.Create("Animator").Add(animator);
        float minScale = 1;
        for (int i = 0; i < 100; i++)
        {
            Loop.Frame(0.02f);
            var (scale, offset) = (spring.GetTextureScale("_BouncyTex"), spring.GetTextureOffset("_BouncyTex"));
            // Half of what the scale lacks goes into the offset, which keeps the texture centred:
            // a scale of 0.96 needs 0.02.
            Assert.Equal((1 - scale.X) / 2, offset.Y, 1e-5f);
            minScale = MathF.Min(minScale, scale.Y);
        }
        // The scale is sampled once per frame and can miss the exact minimum, hence the tolerance.
        Assert.Equal(0.95f, minScale, 0.004f);
        AssertNear(new(-0.9f, -0.4f, 0), new(lava.GetTextureOffset("_NoiseATex"), 0));
        AssertNear(new(0.49f, 0.56f, 0), new(lava.GetTextureOffset("_NoiseBTex"), 0));

        // Disabling must restore the materials at once, as no frame runs before the check.
        foreach (var animator in animators)
            animator.Enabled = false;
        Assert.Equal((default, default, Vector2.One), (lava.GetTextureOffset("_NoiseATex"), spring.GetTextureOffset("_BouncyTex"),
            spring.GetTextureScale("_BouncyTex")));
    }

    [Fact]
    public void Sky_TextureStreamed_ShowsIt()
    {
        SessionState.JoinState = QBJoinState.Playing;
        using var server = new MoodyServer();
        // The Url "clouds" resolves to this path once Urls.Init has set the folder "ok/".
        server.Files["ok/AssetBundles/clouds"] = new Texture(8, 8).EncodePng();
        var theme = ThemeTemplates.Create()[0].Object.Copy().Get<Theme>()!;
        theme.Object.Add(new StreamedTextureToThemeSkybox { Url = "clouds", ShaderPropertyName = "_Clouds" });
        Urls.Init(server.Address, server.Address + "ok/");
        // The texture may be missing until the download ends, and width 8 identifies the streamed
        // one.
        Until(() => theme.Skybox.Material.GetTexture("_Clouds")?.Width == 8);
    }

    [Fact]
    public void Image_DifferentAspectRatio_IsCroppedNotStretched()
    {
        var image = SceneObject.Create("Picture").Add(new RawImage { Texture = new(8, 8) });
        image.Rect.Size = new(40, 20);
        image.Object.Add(new ThemeImageUVScaler { Image = image });
        Loop.Frame(0.02f);
        // A square texture in a frame twice as wide as high shows its full width but only half its
        // height.
        Assert.Equal(new(1, 0.5f), image.Window.Size);
        // At 16 by 8 the texture has the shape of the frame, so the window must open fully again
        // after the swap.
        image.Texture = new(16, 8);
        Loop.Frame(0.02f);
        Assert.Equal(Vector2.One, image.Window.Size);
    }

    static void AssertNear(Vector3 expected, Vector3 actual) => Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"{actual}");
}
