/*
 * Draws cube models into render textures and judges the pixels read back: tile colors, shadows,
 * gaps between quads, surfaces at equal depth and transparency. OpenWorld opens the off-screen
 * window and a MaterialLoader whose atlas has a known color for each tile, so ColorOf can predict
 * what a cube should look like. The tests are written once in the abstract class and run in two
 * derived classes, which differ in the static switch for the GPU. That switch and the window are
 * shared state, which Dispose resets after each test.
 */
using System.Numerics;
using Pavuro.Content;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>Renders cubes off screen and checks the pixels, as on machines with a GPU and as on machines without one.</summary>
public abstract class CubeDrawingTest : CubeTest
{
    /// <summary>
    /// Sixty materials fill seven rows of eight cubes and half of an eighth. Pictures are Size
    /// pixels wide and high unless a test needs finer ones.
    /// </summary>
    const int Materials = 60, Size = 128;

    /// <summary>
    /// Set in the constructor because it must be in place before the test opens its window.
    /// </summary>
    private protected CubeDrawingTest(bool simulatesGpu) => GraphicsDevice.SimulatesGpu = simulatesGpu;

    public override void Dispose()
    {
        // The scene goes and errors are collected while the graphics device still exists. Problems
        // is checked last, so that a failure can't skip the cleanup and disturb the next test.
        Scenes.Clear();
        GraphicsDevice.Current!.ReportErrors();
        Window.Close();
        GraphicsDevice.SimulatesGpu = null;
        base.Dispose();
        Assert.Empty(Problems);
    }

    [Fact]
    public void CubeRendering_AllMaterials_ShowOnlyTheirOwnTile()
    {
        var world = OpenWorld();
        var wall = new RuntimePrototypeCubeModel(world.Inventory) { Scale = 0.5f };
        for (int material = 0; material < Materials; material++)
            wall.AddCube(new(material % 8 + 12, material / 8 - 4, 0), new(new CubeCell((byte)material)));
        world.Show(wall, 1);
        world.Inventory.LateUpdate();

        var target = new RenderTexture(Size, Size);
        // Only the full shader supports studio lighting. It is selected by a grayness above 0.
        var camera = SceneObject.Create("Camera")
            .Add(new Camera { Clear = CameraClear.Color, Background = Color.Black, Target = target, Grayness = 1e-6f });
        // In the middle of the wall, which spans the border of two chunks.
        camera.Transform.Position = new(7.75f, -0.25f, -5);
        // The size is half the visible height, so a cube of 0.5 units covers 16, 4 and finally 1.6
        // pixels. In the far view, colors of neighboring tiles would mix most easily.
        foreach (float height in (float[])[2, 8, 20])
        {
            camera.OrthographicSize = height;
            camera.RenderNow();
            var picture = target.Read();
            for (int material = 0; material < Materials; material++)
            {
                var (x, y) = ((int)camera.WorldToScreen(PlaceOf(material)).X, (int)camera.WorldToScreen(PlaceOf(material)).Y);
                // The factor accounts for the darker front faces, the only ones that the camera
                // sees.
                var expected = ColorOf(TextureAtlas.TileOf((byte)material)) * 0.68f;
                // Pixels are stored row by row with four bytes each.
                int pixel = (y * Size + x) * 4;
                var seen = new Vector3(picture.Pixels[pixel], picture.Pixels[pixel + 1], picture.Pixels[pixel + 2]);
                Assert.True(Vector3.Distance(expected, seen) < 4, $"Material {material} at height {height}: {seen} instead of {expected}");
            }
        }
    }

    [Fact]
    public void CubeRendering_RoofAboveGround_CastsShadow()
    {
        var world = OpenWorld();
        // GPUs always use the full shader, in which the light of the studio replaces that of the sun.
        world.CubeModelMaterial!.SetFloat("_Studio", 0);
        var ground = new RuntimePrototypeCubeModel(world.Inventory);
        for (int x = 0; x < 16; x++)
            for (int z = 0; z < 16; z++)
                ground.AddCube(new(x, 0, z), new(new CubeCell(0)));
        world.Show(ground, 1);
        world.Inventory.LateUpdate();
        // The sun shines straight down and the camera looks straight down, so the shadow of the
        // roof falls on the middle of the picture.
        SceneObject.Create("Sun").Add(new Light { Kind = LightKind.Directional, ShadowStrength = 1 }).Transform.LocalAngles = new(90, 0, 0);
        var target = new RenderTexture(Size, Size);
        var camera = SceneObject.Create("Camera").Add(new Camera { Target = target, Shadows = true });
        camera.Transform.LocalPosition = new(8, 8, 8);
        camera.Transform.LocalAngles = new(90, 0, 0);
        // Measured before the roof exists, as the reference for the same pixel in its shadow.
        int lit = Brightness();

        // The roof itself is invisible.
        var roof = SceneObject.Create("Roof");
        roof.Add(new MeshFilter { Mesh = Shapes.Cube });
        roof.Add(new MeshRenderer { SharedMaterial = new("Lit"), Shadows = ShadowMode.ShadowOnly });
        (roof.Transform.LocalPosition, roof.Transform.LocalScale) = (new(8, 4, 8), new(4, 0.5f, 4));
        // The shadow must take at least a quarter of the light but not turn the ground black: a
        // lit value of 200 allows 1 to 150.
        Assert.InRange(Brightness(), 1, lit * 3 / 4);

        int Brightness()
        {
            camera.RenderNow();
            return target.Read().Pixels[(Size / 2 * Size + Size / 2) * 4];
        }
    }

    /// <summary>There, long faces meet several short ones.</summary>
    [Fact]
    public void CubeRendering_LevelGround_HasNoGaps()
    {
        var world = OpenWorld();
        var ground = new RuntimePrototypeCubeModel(world.Inventory);
        var random = new Random(1);
        // Two materials at random keep the mesher from merging the ground into one quad, which
        // creates the uneven borders where gaps could open.
        for (int x = 0; x < 32; x++)
            for (int z = 0; z < 32; z++)
                ground.AddCube(new(x, 0, z), new(new CubeCell((byte)random.Next(2))));
        world.Show(ground, 1);
        world.Inventory.LateUpdate();

        var target = new RenderTexture(512, 512);
        var camera = SceneObject.Create("Camera").Add(new Camera { Clear = CameraClear.Color, Background = Color.Black, Target = target });
        int holes = 0;
        for (int i = 0; i < 10; i++)
        {
            // Odd steps for place and angle keep the borders from lining up with the pixel grid in
            // the same way each time.
            camera.Transform.Position = new(15 + i * 0.173f, 8, 3 + i * 0.219f);
            camera.Transform.Rotation = Rotations.FromAngles(56, i * 1.37f, 0);
            camera.RenderNow();
            var pixels = target.Read().Pixels;
            // The ground fills the view and its tiles aren't black, so a black pixel is the
            // background shining through a gap.
            for (int pixel = 0; pixel < pixels.Length; pixel += 4)
                if (pixels[pixel] + pixels[pixel + 1] + pixels[pixel + 2] == 0)
                    holes++;
        }
        Assert.Equal(0, holes);
    }

    /// <summary>A hill of full and shaped cubes on both sides of a chunk's border, from near and far.</summary>
    [Fact]
    public void CubeRendering_DrawnTwice_CoversEveryPixel()
    {
        var world = OpenWorld();
        var hill = new RuntimePrototypeCubeModel(world.Inventory);
        var random = new Random(1);
        // The limit of the inner loop is drawn anew for each y. A column thus has at least one
        // cube, a second in two of three cases, and a third in one of three cases after that.
        for (int x = 8; x < 24; x++)
            for (int z = 0; z < 16; z++)
                for (int y = 0; y <= random.Next(3); y++)
                    hill.AddCube(new(x, y, z), random.Next(3) > 0 ? new(new CubeCell((byte)random.Next(4))) : Cut(random));
        // The filters are collected before their meshes are built, which is fine because Mesh is
        // read only when drawing, after LateUpdate.
        var filters = world.Show(hill, 1).SceneObject.GetAllBelow<MeshFilter>();
        world.Inventory.LateUpdate();

        var target = new RenderTexture(Size, Size);
        var camera = SceneObject.Create("Camera")
            .Add(new Camera { Clear = CameraClear.Color, Background = Color.Black, Target = target, Fog = false });
        var highlight = new Material("UnlitFade") { Color = new(0, 0, 1) };
        foreach (float distance in (float[])[5, 30, 150])
        {
            // The angle shrinks as the distance grows, 80, 13.3 and 2.7 degrees, so the hill keeps
            // about the same size while depth values move closer together.
            camera.FieldOfView = 400 / distance;
            for (int i = 0; i < 8; i++)
            {
                camera.Transform.Rotation = Rotations.FromAngles(8 + i * 10, i * 41, 0);
                // Depends on the rotation set just before: the camera backs away from the middle
                // of the hill along its own view.
                camera.Transform.Position = new Vector3(15.5f, 1, 7.5f) - camera.Transform.Forward * distance;
                // Draws the same meshes again in plain blue. The second drawing must win at equal
                // depth, so it needs exactly the same positions as the first.
                foreach (var filter in filters)
                    Graphics.DrawMesh(filter.Mesh!, filter.Transform.LocalToWorld, highlight, camera: camera);
                camera.RenderNow();
                var pixels = target.Read().Pixels;
                // Just black background and full blue are allowed. Any other color is a spot where
                // the cube's own surface stayed visible.
                for (int pixel = 0; pixel < pixels.Length; pixel += 4)
                    Assert.True((pixels[pixel], pixels[pixel + 1], pixels[pixel + 2]) is (0, 0, 0 or 255),
                        $"{pixels[pixel]} {pixels[pixel + 1]} {pixels[pixel + 2]} at {distance}, {i}");
            }
        }
    }

    [Fact]
    public void CubeRendering_FloorInsideGround_IsFullyVisible()
    {
        var world = OpenWorld();
        var (ground, floor) = (new RuntimePrototypeCubeModel(world.Inventory) { Scale = 4 },
            new RuntimePrototypeCubeModel(world.Inventory));
        for (int i = 0; i < 400; i++)
        {
            // Both models are 20 by 20 cubes, but those of the ground are four times as large and
            // have other materials, so they can be told from the floor.
            floor.AddCube(new(i % 20, 0, i / 20), new(new CubeCell(0)));
            ground.AddCube(new(i % 20 - 8, 0, i / 20 - 8), new(new CubeCell((byte)(1 + i % 3))));
        }
        world.Show(ground, 1);
        // The floor's cubes reach from height 1 to 2, and the ground's top is at 2 as well. The
        // two surfaces coincide, and the floor has to win.
        world.Show(floor, 2).SceneObject.Transform.Position = new(0.3f, 1.5f, 0.2f);
        world.Inventory.LateUpdate();

        var camera = SceneObject.Create("Camera")
            .Add(new Camera { Clear = CameraClear.Color, Background = Color.Black, Target = new(Size, Size), Fog = false,
                FieldOfView = 20, Light = new(Color.White, Color.Black, -Vector3.UnitY) });
        var floorColor = ColorOf(TextureAtlas.TileOf(0));
        for (int i = 0; i < 40; i++)
        {
            // Views range from 6 to 45 degrees downwards and from 3 to 14.7 units away, since flat
            // and distant views make equal depths hardest to separate.
            camera.Transform.Rotation = Rotations.FromAngles(6 + i, i * 41, 0);
            // The image only shows the middle of the floor.
            camera.Transform.Position = new Vector3(9.8f, 2, 9.7f) - camera.Transform.Forward * (3 + i * 0.3f);
            camera.RenderNow();
            var pixels = camera.Target!.Read().Pixels;
            // Samples every fourth pixel of the middle row, 32 in each picture.
            for (int x = 0; x < Size; x += 4)
            {
                int pixel = (Size / 2 * Size + x) * 4;
                var seen = new Vector3(pixels[pixel], pixels[pixel + 1], pixels[pixel + 2]);
                Assert.True(Vector3.Distance(floorColor, seen) < 4, $"{seen} instead of {floorColor} in picture {i}");
            }
        }
    }

    [Fact]
    public void FadedModel_SeenFromOutside_ShowsBackgroundButNotItsInside()
    {
        var world = OpenWorld();
        var bar = new RuntimePrototypeCubeModel(world.Inventory);
        // Three cubes with gaps stand behind one another in the line of sight. If more than the
        // nearest face were blended, the color would miss the expected mix.
        for (int z = 0; z < 5; z += 2)
            bar.AddCube(new(0, 0, z), new(new CubeCell((byte)z)));
        var renderers = world.Show(bar, 1).SceneObject.GetAllBelow<MeshRenderer>();
        world.Inventory.LateUpdate();
        var camera = SceneObject.Create("Camera")
            .Add(new Camera { Clear = CameraClear.Color, Background = new(0, 0, 1), Target = new(Size, Size), Fog = false });
        camera.Transform.Position = new(0, 0, -1.5f);
        // The opaque color of the front face, taken before the shader changes, is the reference
        // for the faded one.
        var whole = Look();
        foreach (var renderer in renderers)
            (renderer.Material.Shader, renderer.Material.Color) = (MaterialLoader.FadedCubeShader, new(1, 1, 1, 0.25f));

        // A quarter of the face and three quarters of the background: a red of 200 becomes 50 over
        // the blue.
        Near(Vector3.Lerp(new(0, 0, 255), whole, 0.25f), Look());
        // The large textures of the materials have loaded.
        MaterialLoader.Current!.SetMainTexture(Atlas());
        // Replacing the main texture must also reach the faded materials, with an unchanged result
        // because the atlas has the same colors.
        Near(Vector3.Lerp(new(0, 0, 255), whole, 0.25f), Look());

        Vector3 Look()
        {
            camera.RenderNow();
            byte[] pixels = camera.Target!.Read().Pixels;
            int middle = (Size / 2 * Size + Size / 2) * 4;
            return new(pixels[middle], pixels[middle + 1], pixels[middle + 2]);
        }

        static void Near(Vector3 expected, Vector3 seen) =>
            Assert.True(Vector3.Distance(expected, seen) < 4, $"{seen} instead of {expected}");
    }

    static Cube Cut(Random random)
    {
        // The spread creates a new array, so the shared identity corners stay unchanged.
        byte[] corners = [.. CubeDataPacker.IdentityByteCorners];
        // Takes 5, 10 or 15 from one of the first four corners, as the upper limit of Next is
        // exclusive.
        corners[random.Next(4)] -= (byte)(5 * random.Next(1, 4));
        return new(corners, Cube.CreateMaterialArray((byte)random.Next(4)));
    }

    static OfflineCubeWorld OpenWorld()
    {
        Scenes.Clear();
        // Open returns null on success and otherwise something that describes the failure. The
        // window has to exist before the loader and its textures are used.
        Assert.Null(Window.Open("Test", 320, 180, offScreen: true));
        var loader = SceneObject.Create("Loader").Add(new MaterialLoader { LowResMaterials = Atlas() });
        // Without sun, shadows and fog, colors don't change, except that front faces are darker.
        loader.CubeModelMaterial.SetFloat("_Studio", 1);
        return new() { CubeModelMaterial = loader.CubeModelMaterial };
    }

    /// <summary>
    /// Repeats the layout of the wall for the middle of a front face, half a cube before the
    /// center, and scales it by 0.5. Material 0 is at (6, -2, -0.25).
    /// </summary>
    static Vector3 PlaceOf(int material) => new Vector3(material % 8 + 12, material / 8 - 4, -0.5f) * 0.5f;

    /// <summary>A color for each tile that is very different from its neighbors.</summary>
    static Vector3 ColorOf(int tile) => new((tile & 1) != 0 ? 250 : 20 + tile, (tile >> 3 & 1) != 0 ? 240 : 30 + tile, tile * 4);

    static Texture Atlas()
    {
        var atlas = new Texture(512, 512);
        for (int y = 0; y < 512; y++)
            for (int x = 0; x < 512; x++)
            {
                // Tiles are 64 pixels wide, eight in a row, and their rows run against the pixel
                // rows: pixel row 0 belongs to tiles 56 to 63, and tile 0 starts at pixel row 448.
                var color = ColorOf((7 - y / 64) * 8 + x / 64);
                int i = (y * 512 + x) * 4;
                (atlas.Pixels[i], atlas.Pixels[i + 1], atlas.Pixels[i + 2], atlas.Pixels[i + 3]) =
                    ((byte)color.X, (byte)color.Y, (byte)color.Z, 255);
            }
        return atlas;
    }
}

/// <summary>
/// Inherits the tests and runs them with a simulated GPU, where the full shader is used in every
/// case.
/// </summary>
public sealed class GpuCubeDrawingTest() : CubeDrawingTest(simulatesGpu: true);

/// <summary>
/// Runs the same tests without a GPU, where the shader depends on what a scene needs, such as the
/// tiny grayness in the test of the materials.
/// </summary>
public sealed class SoftwareCubeDrawingTest() : CubeDrawingTest(simulatesGpu: false);
