/*
 * Renders small scenes off screen and compares single pixels, and in some tests callback order,
 * errors, memory use or shader counts, with expected values. The abstract class holds the scene
 * setup and the shared tests, and the two sealed classes at the end run them with and without a
 * simulated GPU. A typical test adds objects with Put and then calls Look, which renders the
 * shared camera at once and returns one pixel of the shared target. Tests that depend on updates,
 * routines, occlusion results or resting objects also run Loop.Frame. A test that redirects the
 * camera must set its target back before it uses Look again.
 */
using System.Collections;
using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Pavuro.Engine.Tests;

/// <summary>Draws off screen and checks the pixels.</summary>
public abstract class DrawingTest : RenderingTest
{
    /// <summary>
    /// At a field of view of 90 degrees, the picture covers 2 * z units at distance z. At z = 2
    /// that is 64 / 4 = 16 pixels per unit, so x = -1 lands in column 32 - 16 = 16. The pixel
    /// positions in the tests are worked out from this size and have to change with it.
    /// </summary>
    const int Size = 64;

    /// <summary>
    /// Field initializers run before the base constructor, so creating this texture can't rely on
    /// anything that RenderingTest sets up.
    /// </summary>
    readonly RenderTexture target = new(Size, Size);
    readonly Camera camera;

    /// <summary>
    /// Sky and fog are switched off because either could tint the pixels, and the tests compare
    /// exact colors.
    /// </summary>
    private protected DrawingTest(bool simulatesGpu) : base(simulatesGpu, 320, 180)
    {
        (Atmosphere.Sky, Atmosphere.Fog) = (null, false);
        // The background is pure blue, so a result of (0, 0, 255) means that nothing was drawn at
        // that pixel. Objects are mostly red, green or white to stand out from it.
        camera = SceneObject.Create("Camera")
            .Add(new Camera { Clear = CameraClear.Color, Background = new(0, 0, 1), Target = target, FieldOfView = 90 });
    }

    /// <summary>
    /// xUnit creates a new instance for each test case, so this runs after every single test and
    /// the target is never shared between two of them.
    /// </summary>
    public override void Dispose()
    {
        target.Destroy();
        base.Dispose();
    }

    [Fact]
    public void Camera_FrontFaceInVisibleLayer_IsDrawn()
    {
        // At distance 2 the card's center is at column 32 - 16 = 16 and row 32 + 16 = 48, because
        // rows count from the bottom. The checks at (48, 48) and (16, 16) would find the card if
        // an axis were flipped.
        var card = Put(Shapes.Card, new(1, 0, 0), new(-1, 1, 2));
        Assert.Equal((255, 0, 0), Look(16, 48));
        Assert.Equal((0, 0, 255), Look(48, 48));
        Assert.Equal((0, 0, 255), Look(16, 16));
        Assert.True(card.IsVisible);

        // Half a turn shows the back of the card, which isn't drawn.
        card.Transform.LocalAngles = new(0, 180, 0);
        Assert.Equal((0, 0, 255), Look(16, 48));
        // Mirroring turns its back into the front.
        card.Transform.LocalScale = new(-1, 1, 1);
        // A negative scale reverses the winding on screen, yet the card stays hidden at 180
        // degrees and shows at 0. Which side is drawn thus follows the rotation, with the
        // mirroring compensated.
        Assert.Equal((0, 0, 255), Look(16, 48));
        card.Transform.LocalAngles = default;
        Assert.Equal((255, 0, 0), Look(16, 48));

        card.Object.Layer = 7;
        // The mask has one bit per layer. Clearing bit 7 hides the card from this camera without
        // changing the card itself.
        camera.CullingMask = ~(1 << 7);
        Assert.Equal((0, 0, 255), Look(16, 48));
        // Visible for a single camera, while that draws.
        camera.BeforeCull += _ => card.Object.Layer = 0;
        // Both handlers run inside RenderNow, so the card is in layer 0 just while this camera
        // draws. The last check makes sure that the layer is back at 7 afterwards.
        camera.AfterRender += _ => card.Object.Layer = 7;
        Assert.Equal((255, 0, 0), Look(16, 48));
        Assert.Equal(7, card.Object.Layer);
    }

    /// <summary>
    /// Records a word from each callback during a single frame and compares the whole sequence.
    /// Anything that runs twice, not at all or in another order changes the joined string.
    /// </summary>
    [Fact]
    public void Frame_AllCallbacks_RunInOrder()
    {
        var calls = new List<string>();
        // After such a long frame, the next one has exactly one fixed step.
        Loop.Frame(1);
        var screen =
            new Overlay("Screen") { Children = { new Picture("All") { Anchor = Anchor.Fill, ReceivesPointer = true,
                Components = { new Walker() } } } }.Copy();
        // The walker is looked up in the copy, since that is the instance whose callbacks run. It
        // gets the list before the frame, and its OnEnable adds no word, so nothing is lost by
        // setting it this late.
        var thing = screen.GetBelow<Walker>()!;
        thing.Calls = calls;
        thing.Object.Add(new Body());
        thing.Object.Add(new SphereCollider());
        // The trigger has the walker's position and a radius of 9, so the two overlap from the
        // start and the contact is reported in the first fixed step.
        var volume = SceneObject.Create("Volume");
        volume.Transform.Position = thing.Transform.Position;
        volume.Add(new SphereCollider { IsTrigger = true, Radius = 9 });
        camera.BeforeCull += _ => calls.Add("cull");
        camera.AfterRender += _ => calls.Add("drawn");
        // This is the center of the 320 by 180 screen, which the picture fills, so the click hits
        // it.
        Input.FeedPointer(new(160, 90));
        Input.FeedKey(Key.MouseLeft, true);
        // The frame lasts exactly one fixed step, so "fixed" and "contact" are expected once.
        Loop.Frame(Time.FixedDelta);
        // Releases the mouse button, which is still held at this point.
        Input.Reset();
        Assert.Equal("pointer start fixed contact frame routine late cull drawn end destroy", string.Join(' ', calls));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Adds one word per callback. It destroys its own object in Update, which shows that late
    /// update, routine, drawing and end of frame still take place before the object is gone.
    /// </summary>
    sealed class Walker : Component, IPointerDown
    {
        internal List<string> Calls = [];

        public void OnPointerDown(PointerEvent e) => Calls.Add("pointer");

        protected internal override void OnEnable() => StartRoutine(Steps());

        protected internal override void Start() => Calls.Add("start");

        protected internal override void FixedUpdate() => Calls.Add("fixed");

        protected internal override void OnTriggerEnter(Collider other) => Calls.Add("contact");

        protected internal override void Update()
        {
            Calls.Add("frame");
            Object.Destroy();
        }

        protected internal override void LateUpdate() => Calls.Add("late");

        protected internal override void OnDestroy() => Calls.Add("destroy");

        /// <summary>
        /// The first yield lets the routine continue after Update, the second one after the cameras
        /// have drawn. That is why "routine" comes before "late", and "end" after "drawn".
        /// </summary>
        IEnumerator Steps()
        {
            yield return null;
            Calls.Add("routine");
            yield return Wait.EndOfFrame;
            Calls.Add("end");
        }
    }

    [Fact]
    public void Drawing_ObjectsOverlap_HidesOrBlendsByDistance()
    {
        Put(Shapes.Card, new(0, 1, 0), new(0, 0, 2));
        // At distance 3 the view is 6 units wide, so a card 9 units wide fills it. It is added
        // after the nearer green one and must still stay behind it.
        Put(Shapes.Card, new(1, 0, 0), new(0, 0, 3)).Transform.LocalScale = new(9, 9, 1);
        Assert.Equal((0, 255, 0), Look(32, 32));
        Assert.Equal((255, 0, 0), Look(4, 32));

        // The nearer blue card is added first, so the result is only right if transparent objects
        // are drawn from back to front. Red over green gives (128, 128, 0), and blue over that
        // gives (64, 64, 128). The other order would give (128, 64, 64).
        Put(Shapes.Card, new(0, 0, 1, 0.5f), new(0, 0, 1.2f), "UnlitFade");
        Put(Shapes.Card, new(1, 0, 0, 0.5f), new(0, 0, 1.5f), "UnlitFade");
        var (red, green, blue) = Look(32, 32);
        Assert.InRange(red, 60, 68);
        Assert.InRange(green, 60, 68);
        Assert.InRange(blue, 124, 131);

        // A white card behind the wall is visible through it.
        Put(Shapes.Card, new(1, 1, 1), new(0, 0, 9), "UnlitThroughWalls").Transform.LocalScale = new(40, 40, 1);
        Assert.Equal((255, 255, 255), Look(4, 32));
    }

    [Fact]
    public void Renderer_OccludedOrTooSmall_IsNotVisible()
    {
        // The wall is 4 units wide at distance 2, which is exactly the width of the view there, so
        // it covers the card completely.
        var thing = Put(Shapes.Card, new(1, 0, 0), new(0, 0, 3));
        thing.UsesOcclusionQuery = true;
        var wall = Put(Shapes.Card, new(0, 1, 0), new(0, 0, 2));
        wall.Transform.LocalScale = new(4, 4, 1);
        AfterFrames(thing, isSeen: false);
        wall.Enabled = false;
        AfterFrames(thing, isSeen: true);

        // It is about eleven pixels wide.
        Assert.Equal((255, 0, 0), Look(32, 32));
        // At distance 3 the card is 64 / 6 = 10.7 pixels wide. It passes a limit of 6 but not one
        // of 9, so the limit isn't compared with its full width.
        camera.MinPixels = 6;
        Assert.Equal((255, 0, 0), Look(32, 32));
        camera.MinPixels = 9;
        Assert.Equal((0, 0, 255), Look(32, 32));
    }

    /// <summary>
    /// Runs frames until the renderer reports the wanted state, because the answer to an occlusion
    /// query can arrive some frames after the drawing. After 100 frames it gives up, and the
    /// assertion fails.
    /// </summary>
    void AfterFrames(Renderer thing, bool isSeen)
    {
        for (int i = 0; i < 100 && thing.IsSeen != isSeen; i++)
        {
            Loop.Frame(0.01f);
            target.Read();
        }
        Assert.Equal(isSeen, thing.IsSeen);
    }

    [Fact]
    public void RenderTexture_DrawnTwiceWithoutClearing_KeepsBothAndAlpha()
    {
        var smooth = new RenderTexture(Size, Size, samples: 4);
        camera.Target = smooth;
        // The background is transparent, so the alpha of a pixel tells whether something was drawn
        // there.
        camera.Background = Color.Clear;
        var material = new Material("Unlit") { Color = new(1, 0, 0) };
        Graphics.DrawMesh(Shapes.Card, Matrix4x4.CreateTranslation(-1, 0, 2), material, camera: camera);
        camera.RenderNow();
        // From here on only the depth is cleared, so the left card has to survive the second
        // image.
        camera.Clear = CameraClear.Depth;
        Graphics.DrawMesh(Shapes.Card, Matrix4x4.CreateTranslation(1, 0, 2), material, camera: camera);
        camera.RenderNow();

        var picture = smooth.Read();
        // The cards cover columns 8 to 24 and 40 to 56. Column 32 lies in the gap between them and
        // must still have an alpha of zero.
        Assert.Equal([255, 0, 0, 255], Pixel(picture, 16, 32));
        Assert.Equal([255, 0, 0, 255], Pixel(picture, 48, 32));
        Assert.Equal([0, 0, 0, 0], Pixel(picture, 32, 32));

        // The result is an ordinary texture, and has the correct orientation in files, too.
        var copy = Texture.Decode(picture.EncodePng())!;
        Assert.Equal(picture.Pixels, copy.Pixels);
        // The four pixels all differ, so swapped rows, columns or channels would be noticed.
        byte[] opaque = [10, 20, 30, 255, 40, 5, 60, 255, 70, 80, 90, 255, 1, 2, 3, 255];
        Assert.Equal(opaque, Texture.Decode(new Texture(2, 2, opaque).EncodePng())!.Pixels);
        // Look reads the shared target, so the camera has to draw into it again.
        camera.Target = target;
        camera.Clear = CameraClear.Color;
        Put(Shapes.Card, Color.White, new(0, 0, 1)).Material.MainTexture = smooth;
        // The card covers columns 16 to 48, so column 20 shows the texture at about 4.5 / 32 =
        // 0.14 of its width. That is column 9 of the smooth picture, inside its left card.
        Assert.Equal((255, 0, 0), Look(20, 32));
    }

    /// <summary>Happens when a preview closes while the screen isn't drawn. Binding its target again would be an error.</summary>
    [Fact]
    public void RenderTexture_LastTargetDestroyed_OthersCanStillBeUsed()
    {
        Assert.Equal((0, 0, 255), Look(32, 32));
        camera.Target = new(Size, Size);
        camera.RenderNow();
        camera.Target.Destroy();
        // Reads the shared target without rendering again, so the blue must come from the first
        // image.
        Assert.Equal([0, 0, 255, 255], Pixel(target.Read(), 32, 32));
    }

    [Fact]
    public void Ground_SunRoofAndLight_HasExpectedBrightness()
    {
        (Atmosphere.Ambient, camera.Shadows) = (new(0.2f, 0.2f, 0.2f), true);
        // The camera looks straight down from a height of 8, so the view covers 16 units of ground
        // at 4 pixels per unit. Column 4 is about 7 units to the left of the center.
        camera.Transform.LocalPosition = new(0, 8, 0);
        camera.Transform.LocalAngles = new(90, 0, 0);
        var sun = SceneObject.Create("Sun").Add(new Light { Kind = LightKind.Directional, Intensity = 0.5f, ShadowStrength = 1 });
        sun.Transform.LocalAngles = new(90, 0, 0);
        Put(Shapes.Plate, Color.White, default, "Lit").Transform.LocalScale = new(30, 1, 30);
        // Ambient light and sun add up to 0.2 + 0.5 = 0.7, which is 178 of 255.
        Assert.InRange(Look(32, 32).Red, 174, 182);

        // The roof itself is invisible.
        var roof = Put(Shapes.Cube, Color.White, new(0, 4, 0), "Lit");
        // The roof lies between camera and ground, so it would hide the spot under test if it were
        // drawn. Its shadow leaves just the ambient light, 0.2 * 255 = 51. The shadow is 4 units
        // wide, columns 24 to 40, so column 4 stays sunlit.
        roof.Shadows = ShadowMode.ShadowOnly;
        roof.Transform.LocalScale = new(4, 0.5f, 4);
        Assert.InRange(Look(32, 32).Red, 48, 54);
        Assert.InRange(Look(4, 32).Red, 174, 182);

        // The lamp hangs below the roof and brightens the center. Column 4 is about 7 units away,
        // beyond its range of 4, and keeps the value of the sun.
        var lamp = SceneObject.Create("Lamp").Add(new Light { Color = new(0, 1, 0), Range = 4, Intensity = 2 });
        lamp.Transform.LocalPosition = new(0, 1, 0);
        Assert.True(Look(32, 32).Green > 200);
        Assert.InRange(Look(4, 32).Green, 174, 182);
    }

    /// <summary>
    /// Changes the roof in several ways and checks the ground below it after each. IsLit renders
    /// without running a frame, so a change has to show in the very next image, even if the shadow
    /// of a resting object was kept.
    /// </summary>
    [Fact]
    public void Shadow_StationaryObjectChanges_IsUpdated()
    {
        (Atmosphere.Ambient, camera.Shadows) = (new(0.2f, 0.2f, 0.2f), true);
        camera.Transform.LocalPosition = new(0, 8, 0);
        camera.Transform.LocalAngles = new(90, 0, 0);
        SceneObject.Create("Sun").Add(new Light { Kind = LightKind.Directional, Intensity = 0.5f, ShadowStrength = 1 })
            .Transform.LocalAngles = new(90, 0, 0);
        Put(Shapes.Plate, Color.White, default, "Lit").Transform.LocalScale = new(30, 1, 30);
        var roof = Put(Shapes.Cube, Color.White, new(0, 4, 0), "Lit");
        roof.Shadows = ShadowMode.ShadowOnly;
        roof.Transform.LocalScale = new(4, 0.5f, 4);

        Rest();
        Assert.False(IsLit());
        // The shadow now covers x = 7 to 11, so the center is lit.
        roof.Transform.LocalPosition = new(9, 4, 0);
        Assert.True(IsLit());
        roof.Transform.LocalPosition = new(0, 4, 0);
        Assert.False(IsLit());
        Rest();
        // With this shader the roof no longer casts a shadow. The next step replaces the whole
        // material instead, and the shadow returns.
        roof.SharedMaterial!.Shader = Shader.Find("LitFade");
        Assert.True(IsLit());
        roof.SharedMaterial = new("Lit");
        Assert.False(IsLit());
        roof.Object.Layer = 5;
        camera.CullingMask = ~(1 << 5);
        Assert.True(IsLit());
        // -1 has all bits set, so every layer is visible again.
        camera.CullingMask = -1;
        Assert.False(IsLit());
        roof.Object.Destroy();
        Rest();
        Assert.True(IsLit());

        // The ground has a red value of about 51 in the shadow and 178 in the sun, so 150
        // separates the two clearly.
        bool IsLit() => Look(32, 32).Red > 150;

        // Runs frames without any change, so that the objects count as stationary.
        static void Rest()
        {
            for (int i = 0; i < 12; i++)
                Loop.Frame(0.02f);
        }
    }

    [Fact]
    public void FileTexture_AfterDrawing_StillHasItsPixels()
    {
        string file = Path.GetTempFileName();
        // The first pixel is the bottom row, so the picture is red below and green above.
        File.WriteAllBytes(file, new Texture(1, 2, [255, 0, 0, 255, 0, 255, 0, 255]).EncodePng());
        var picture = Texture.Open(file);
        picture.Filter = TextureFilter.Point;
        // At distance 0.4 the view is 0.8 units wide, so the card fills it. Row 16 is in the
        // lower, red half.
        Put(Shapes.Card, Color.White, new(0, 0, 0.4f)).SharedMaterial!.MainTexture = picture;
        for (int i = 0; i < 2; i++)
        {
            Assert.Equal((255, 0, 0), Look(32, 16));
            Assert.Equal((1, 2), (picture.Width, picture.Height));
        }
        // Changing the array alone isn't enough. Apply brings the change to the drawn texture, and
        // the other bytes must keep the values from the file.
        picture.Pixels[0] = 0;
        picture.Apply();
        Assert.True(Look(32, 16).Red < 5);
        Assert.Equal([0, 0, 0, 255, 0, 255, 0, 255], picture.Pixels);
        File.Delete(file);
    }

    [Fact]
    public void Camera_WithOwnLight_IgnoresSceneLights()
    {
        Atmosphere.Ambient = Color.Black;
        SceneObject.Create("Moon").Add(new Light { Kind = LightKind.Directional, Color = new(0, 0, 1) });
        Put(Shapes.Cube, Color.White, new(0, 0, 2), "Lit");
        // The moon is purely blue and there is no ambient light, so no red can come from the
        // scene.
        Assert.Equal(0, Look(32, 32).Red);
        // The light is relative to the camera, so the other side looks the same.
        camera.Light = new(new(0.2f, 0.2f, 0.2f), new(0.5f, 0, 0), Vector3.UnitZ);
        foreach (int angle in (int[])[0, 90])
        {
            camera.Transform.LocalAngles = new(0, angle, 0);
            // Moves the camera around the cube at a distance of 2. The angles have to be set
            // first, since Forward depends on them.
            camera.Transform.LocalPosition = new Vector3(0, 0, 2) - 2 * camera.Transform.Forward;
            var (red, green, blue) = Look(32, 32);
            Assert.InRange(red, 170, 185);
            // The camera's own light has equal green and blue. Any blue from the moon would make
            // them differ.
            Assert.Equal(green, blue);
        }
    }

    [Fact]
    public void MirrorHeight_ObjectPartlyUnderwater_MirrorsPartAbove()
    {
        // The cube reaches from y = -0.1 to 0.9, and its front is at distance 1.5, where one unit
        // is about 21 pixels.
        Put(Shapes.Cube, new(1, 0, 0), new(0, 0.4f, 2));
        camera.Transform.LocalPosition = new(0, 0.7f, 0);
        camera.MirrorHeight = 0;
        // Its front appears upside down, as far below the water as it is above. The part underwater is cut off.
        Assert.Equal((0, 0, 255), Look(32, 32));
        // Row 10 sees the height 0.7 - 1.0 = -0.3, which shows the cube's front at 0.3 mirrored.
        // Row 18 sees 0.07, where the part below the water would appear if it were mirrored as
        // well.
        Assert.Equal((255, 0, 0), Look(32, 10));
        Assert.Equal((0, 0, 255), Look(32, 18));
    }

    /// <summary>
    /// Vertices 0 and 3 follow the hip, 1 and 2 the head. The bind poses are identities, so each
    /// vertex is placed relative to its bone and the card reaches from -0.5 to 1 + 0.5 = 1.5, rows
    /// 24 to 56. Unstretched it would end at row 40, so row 50 proves the deformation.
    /// </summary>
    [Fact]
    public void SkinnedRenderer_BonesMoved_DeformsMesh()
    {
        var mesh = new Mesh
        {
            Vertices = Shapes.Card.Vertices, Triangles = Shapes.Card.Triangles, BindPoses = [Matrix4x4.Identity, Matrix4x4.Identity],
            BoneWeights = [new(0), new(1), new(1), new(0)],
        };
        var (hip, head) = (SceneObject.Create("Hip"), SceneObject.Create("Head"));
        var body = SceneObject.Create("Body");
        hip.Transform.Position = new(0, 0, 2);
        head.Transform.Position = new(0, 1, 2);
        body.Transform.Position = new(0, 0, 2);
        body.Add(new SkinnedRenderer { Mesh = mesh, Bones = [hip, head], SharedMaterial = new("Unlit") { Color = new(1, 0, 0) } });
        Assert.Equal((255, 0, 0), Look(32, 50));
        Assert.Equal((0, 0, 255), Look(32, 20));
    }

    [Fact]
    public void Drawing_BrokenShaderOrMesh_LogsOnceAndDrawsReplacement()
    {
        Shader.Register("Broken", "nonsense");
        Put(Shapes.Card, Color.White, new(0, 0, 1), "Broken");
        // The white card would have a green value of 255. Three images with the same broken shader
        // must log a single error.
        for (int frame = 0; frame < 3; frame++)
            Assert.Equal(0, Look(32, 32).Green);
        Assert.Contains("Broken", Assert.Single(Errors));
        Errors.Clear();

        // The triangle refers to vertices 1 and 2, but there is just one vertex.
        Put(new Mesh { Name = "Torn", Vertices = [default], Triangles = [0, 1, 2] }, Color.White, new(0, 0, 0.5f));
        Look(32, 32);
        Look(32, 32);
        Assert.Contains("Torn", Assert.Single(Errors));
        Errors.Clear();

        // After a correction, it works in the next frame.
        Shader.Register("Broken", Shader.Find("Unlit").Source!);
        // The card still has its old material, so registering the source again must reach
        // materials that already use the shader.
        Assert.Equal((255, 255, 255), Look(32, 32));
    }

    [Fact]
    public void Texture_ChangedWhileShaderReadsTwo_ChangesNoOther()
    {
        // Takes red from one texture and green and blue from the other, so the pixel shows which
        // texture each of the two slots holds.
        Shader.Register("Two", """
            #ifdef VERTEX
            layout(location = 0) in vec3 Position;
            void main() { gl_Position = Project((ObjectToWorld() * vec4(Position, 1)).xyz); }
            #else
            uniform sampler2D _MainTex;
            uniform sampler2D _Other;
            out vec4 Result;
            void main() { Result = vec4(texture(_MainTex, vec2(0.5)).r, texture(_Other, vec2(0.5)).gb, 1); }
            #endif
            """);
        Texture changing = new(1, 1, [255, 0, 0, 255]), other = new(1, 1, [0, 255, 0, 255]);
        var material = Put(Shapes.Card, Color.White, new(0, 0, 1), "Two").SharedMaterial!;
        material.SetTexture("_MainTex", changing);
        material.SetTexture("_Other", changing);
        Assert.Equal((255, 0, 0), Look(32, 32));
        material.SetTexture("_Other", other);
        Assert.Equal((255, 255, 0), Look(32, 32));
        changing.Pixels[0] = 0;
        changing.Apply();
        // Red disappears with the changed texture, while green stays. Uploading the change must
        // not leave that texture bound in the slot of the other one.
        Assert.Equal((0, 255, 0), Look(32, 32));
    }

    [Fact]
    public void Billboards_ObjectsRotated_FaceCameraInOneDrawCall()
    {
        foreach (float x in (float[])[-1, 1])
        {
            var sign = SceneObject.Create("Sign");
            sign.Transform.SetPose(new(x, 0, 2), Rotations.FromAngles(0, x * 90, 30));
            // With the offset, the box is 0.5 to 0.9 units above the sign, which is rows 40 to 46
            // at distance 2. It is only found there if neither the box nor the offset turns with
            // the object.
            sign.Add(new Billboard { Text = "N", Size = 0.4f, Offset = new(0, 1),
                Shapes = [BillboardShape.Box(-0.4f, -0.5f, 0.4f, -0.1f, new(1, 0, 0))] });
        }
        Assert.Equal([(255, 0, 0), (255, 0, 0), (0, 0, 255)], [Look(16, 43), Look(48, 43), Look(32, 43)]);
        var list = new DrawList();
        // Shrinks the scene so far that both signs lie within the view when the list is built.
        var view = Matrix4x4.CreateScale(0.01f);
        list.Build(camera, view, default, Vector3.UnitZ);
        Assert.Equal(1, list.Batches.Length);
        Assert.Equal(2 * 3, list.Batches[0].Count);
    }

    [Fact]
    public void Frame_ObjectsMoving_AllocatesNothing()
    {
        // Without a target the camera draws to the screen, as in a running game.
        camera.Target = null;
        SceneObject.Create("Sun").Add(new Light { Kind = LightKind.Directional }).Transform.LocalAngles = new(50, 20, 0);
        SceneObject.Create("Lamp").Add(new Light()).Transform.LocalPosition = new(0, 0, 5);
        // Fills a grid of 20 by 15 with alternating meshes, every third object transparent. The
        // swinging keeps transforms, sorting and shadows from being reused unchanged.
        for (int i = 0; i < 300; i++)
            Put(i % 2 == 0 ? Shapes.Cube : Shapes.Card, Color.White, new(i % 20 - 10, i / 20 - 7, 12),
                i % 3 == 0 ? "LitFade" : "Lit").Object.Add(new Swing());
        // The first frames may allocate, for example while buffers grow, so they aren't measured.
        for (int i = 0; i < 5; i++)
            Loop.Frame(0.02f);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 10; i++)
            Loop.Frame(0.02f);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// Keeps only weak references to a drawn renderer and its material, then collects garbage. If a
    /// list or cache of the engine still held one of them, it would stay alive.
    /// </summary>
    [Fact]
    public void Drawing_ObjectDestroyed_KeepsNoReferences()
    {
        var drawn = Draw();
        Loop.Frame(0.02f);
        Look(0, 0);
        GC.Collect();
        Assert.Equal((false, false), (drawn.Thing.IsAlive, drawn.Material.IsAlive));

        // Inlined, the local variable could live on in the calling method and keep the renderer
        // alive during the collection.
        [MethodImpl(MethodImplOptions.NoInlining)]
        (WeakReference Thing, WeakReference Material) Draw()
        {
            var thing = Put(Shapes.Ball, Color.White, new(0, 0, 5));
            for (int i = 0; i < 3; i++)
                Look(0, 0);
            thing.Object.Destroy();
            return (new(thing), new(thing.SharedMaterial));
        }
    }

    /// <summary>Cube models lose their mesh some time before their object is removed.</summary>
    [Fact]
    public void Drawing_PackedMeshDestroyed_LeavesItOut()
    {
        var mesh = new Mesh();
        // Each vertex is 12 bytes long, three floats for the position. The bounds have a size of 2
        // by 2 around the origin, matching the corners.
        mesh.SetPackedQuads<Vector3>(new(12, new VertexAttribute(0, 0, 3, VertexValue.Float)),
            [new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)], new(default, new(2, 2, 0)));
        Put(mesh, new(1, 0, 0), new(0, 0, 2));
        Assert.Equal((255, 0, 0), Look(32, 32));

        mesh.Destroy();
        Assert.Equal((0, 0, 255), Look(32, 32));
        // Drawing it would have reserved new memory, without any vertices.
        Assert.Null(mesh.Gpu);
    }

    /// <summary>In the editor, a box flashed in pink checks each time the pointer left an object.</summary>
    [Fact]
    public void Drawing_MaterialDestroyed_LeavesItOut()
    {
        var shown = Put(Shapes.Card, new(1, 0, 0), new(0, 0, 2));
        Assert.Equal((255, 0, 0), Look(32, 32));

        // The renderer itself stays in the scene, still enabled, and just has nothing to be drawn
        // with.
        shown.SharedMaterial!.Destroy();
        Assert.Equal((0, 0, 255), Look(32, 32));
    }

    /// <summary>
    /// Turns its object by 90 degrees per second, so that its transform changes in every frame.
    /// </summary>
    sealed class Swing : Component
    {
        protected internal override void Update() => Transform.Rotate(Vector3.UnitY, 90 * Time.Delta);
    }

    /// <summary>
    /// Adds an object with a material of its own, so a test can change or destroy that material
    /// without affecting other objects. The default shader ignores light, which lets the color
    /// arrive unchanged in the picture.
    /// </summary>
    private protected static MeshRenderer Put(Mesh mesh, Color color, Vector3 position, string shader = "Unlit")
    {
        var thing = SceneObject.Create("Thing");
        thing.Transform.LocalPosition = position;
        thing.Add(new MeshFilter { Mesh = mesh });
        return thing.Add(new MeshRenderer { SharedMaterial = new(shader) { Color = color } });
    }

    /// <summary>
    /// Renders immediately, without Update or other frame callbacks, and drops the alpha. Row 0 is
    /// at the bottom. It reads the shared target even if the camera currently draws elsewhere.
    /// </summary>
    private protected (int Red, int Green, int Blue) Look(int x, int y)
    {
        camera.RenderNow();
        var pixel = Pixel(target.Read(), x, y);
        return (pixel[0], pixel[1], pixel[2]);
    }

    /// <summary>
    /// Pixels are stored row by row with 4 bytes each, so (1, 1) in a picture 2 pixels wide starts
    /// at (1 * 2 + 1) * 4 = 12. The result is a copy that later changes to the picture don't
    /// affect.
    /// </summary>
    static byte[] Pixel(Texture picture, int x, int y) => picture.Pixels.AsSpan((y * picture.Width + x) * 4, 4).ToArray();
}

public sealed class GpuDrawingTest() : DrawingTest(simulatesGpu: true);

/// <summary>
/// Runs the shared tests without a simulated GPU and adds two that check when shaders are compiled.
/// </summary>
public sealed class SoftwareDrawingTest() : DrawingTest(simulatesGpu: false)
{
    [Fact]
    public void Prepare_ObjectAppears_NeedsNoFurtherShaders()
    {
        SceneObject.Create("Sun").Add(new Light { Kind = LightKind.Directional }).Transform.LocalAngles = new(50, 30, 0);
        string[] shaders = ["Unlit", "UnlitFade", "Lit", "LitFade", "LitCutout"];
        var camera = Scenes.FindFirst<Camera>()!;
        // Nothing may be drawn yet, otherwise drawing and not Prepare could be what compiles the
        // shaders.
        camera.CullingMask = 0;
        foreach (string shader in shaders)
            Graphics.Prepare(Put(Shapes.Cube, Color.White, new(0, 0, 5), shader));
        // Gives the preparation enough frames to finish before the programs are counted.
        for (int i = 0; i < 40; i++)
            Loop.Frame(0.02f);
        int ready = CountForms();

        camera.CullingMask = -1;
        Look(0, 0);
        // The cubes reach from -0.5 to 0.5, so this level cuts through them. Water alone, water
        // with a lamp and a lamp alone are each drawn once, and none of them may need another
        // program.
        Atmosphere.WaterLevel = -0.2f;
        Look(0, 0);
        SceneObject.Create("Lamp").Add(new Light()).Transform.LocalPosition = new(0, 0, 3);
        Look(0, 0);
        Atmosphere.WaterLevel = null;
        Look(0, 0);
        Assert.Equal(ready, CountForms());

        // Counts the programs that exist on the current device. Empty entries and those of other
        // devices are left out.
        int CountForms() =>
            shaders.Sum(shader => Shader.Find(shader).Programs.Count(form => form?.BelongsTo(GraphicsDevice.Current!) == true));
    }

    /// <summary>Otherwise, the game would stall for half a second when the sea first appears.</summary>
    [Fact]
    public void Mirror_ObjectsAlreadyDrawn_CompilesNoShaders()
    {
        Assert.SkipUnless(Graphics.Card.Name.Contains("llvmpipe"), "Only measures the usual software renderer.");
        // The field of the base class is private, so the camera is looked up in the scene.
        var camera = Scenes.FindFirst<Camera>()!;
        // On a busy machine, a single image can take long for other reasons.
        Assert.Contains(Enumerable.Range(0, 9).Select(_ => CompareMirror()), share => share < 0.1);

        // Returns the time for the first mirrored image as a share of the time for the first image.
        double CompareMirror()
        {
            // The driver caches compiled shaders on disk, so this one always differs.
            Shader.Register("New", $$"""
                #ifdef VERTEX
                layout(location = 0) in vec3 Position;
                void main() { gl_Position = Project((ObjectToWorld() * vec4(Position * 1.{{Random.Shared.Next()}}, 1)).xyz); }
                #else
                out vec4 Result;
                void main() { Result = vec4(1); }
                #endif
                """);
            Put(Shapes.Cube, Color.White, new(0, 0, 5), "New");
            // The first image includes compiling the new shader, the mirrored one must not. One of
            // nine attempts has to stay below a tenth of the first time.
            var first = Measure();
            camera.MirrorHeight = -1;
            var mirrored = Measure();
            // The next attempt has to start with an ordinary image again.
            camera.MirrorHeight = null;
            return mirrored / first;
        }

        TimeSpan Measure()
        {
            long start = Stopwatch.GetTimestamp();
            // Look returns a finished pixel, so the time covers the drawing itself and not only
            // the issuing of commands.
            Look(0, 0);
            return Stopwatch.GetElapsedTime(start);
        }
    }
}
