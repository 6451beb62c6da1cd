/*
 * Builds the templates of the logic blocks and of the lights, texts and sounds, and Fill adds them
 * to the pool under their block types. Plain blocks go through Block, which puts one icon on five
 * sides, while the others have a method that makes the model, the component and the colliders and
 * joins them with Kit.Thing. Small helpers return the shapes of the icons. Positions are in units
 * around the center of the block, and the front faces negative z.
 */
using Pavuro.Client.Logic;
using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>
/// Blocks that builders link (gates, sources and timers, with an icon on every side), and the lights, texts and sounds that these
/// control.
/// </summary>
static class LogicTemplates
{
    /// <summary>
    /// Builds each template once. The type argument of Add decides which block type a template
    /// belongs to, so it has to fit the template beside it.
    /// </summary>
    internal static void Fill(TemplatePool pool)
    {
        // The symbol of an and gate, with two pins on the left for the inputs and one on the right
        // for the output.
        pool.Add<QBAnd>(Block("And", Paint.Blue, Gate().Scale(0.9f, 0.9f, 1), Pin(-0.27f, 0.11f), Pin(-0.27f, -0.11f), Pin(0.3f, 0)));
        // A triangle with a dot at its tip, the usual symbol for a negation.
        pool.Add<QBNegate>(Block("Negate", Paint.Red,
            Form.Cut(Paint.White, 0.1f, new(-0.24f, 0.24f), new(0.16f, 0), new(-0.24f, -0.24f)),
            Form.Disc(Paint.White, 0.075f).At(0.23f, 0)));
        pool.Add<QBToggleBox>(Block("ToggleBox", Paint.Teal,
            Form.Box(Paint.Ink, 0.6f, 0.3f, 0.08f, 0.04f),
            Form.Box(Paint.White, 0.27f, 0.24f, 0.16f, 0.05f).At(0.13f, 0),
            Form.Disc(Paint.Green, 0.06f).At(-0.17f, 0).Glowing(0.7f)));
        pool.Add<QBPulseBox>(Block("PulseBox", Paint.Purple, Pulse()));
        // A clock. Both hands begin just behind the center, where the red disc covers their ends.
        // The depths of 0.14 for the hands and 0.18 for the disc let each layer stand out from the
        // one below.
        pool.Add<QBTimeTrigger>(Block("TimeTrigger", Paint.Orange,
            Form.Disc(Paint.White, 0.31f),
            Form.Box(Paint.Ink, 0.05f, 0.24f, 0.14f).At(0, 0.1f),
            Form.Box(Paint.Ink, 0.19f, 0.05f, 0.14f).At(0.08f, 0),
            Form.Disc(Paint.Red, 0.05f, 0.18f)));
        // Block would repeat one icon on every side, but a die needs different pips, so this one
        // is put together by hand.
        pool.Add<QBRandomBox>(Kit.Thing("RandomBox", Kit.Box(0.9f, 0.9f, 0.9f), MeshBuilder.Object("Die", Die())).ForBuilders());
        pool.Add<QBBattery>(Battery());
        pool.Add<QBCountingCube>(CountingCube());
        pool.Add<QBPointLight>(PointLight());
        pool.Add<QBTextMsg>(TextMessage());
        pool.Add<QBSoundEmitter>(SoundEmitter("SoundEmitter", Loudspeaker()));
        pool.Add<QBGlobalSoundEmitter>(SoundEmitter("GlobalSoundEmitter", Gramophone()).ForBuilders());
        pool.Add<QBObjectEnabler>(ObjectEnabler());
    }

    /// <summary>The icon is made once, flat and facing forward, and copied to the sides and the top of the block.</summary>
    internal static ObjectTemplate Block(string name, Color color, params ReadOnlySpan<Part> sign) =>
        Kit.Thing(name, Kit.Box(1, 1, 1), MeshBuilder.Object("Block", BlockParts(color, sign))).ForBuilders();

    /// <summary>
    /// Returns the cube and five copies of each part of the sign. The bottom gets none.
    /// </summary>
    static Part[] BlockParts(Color color, ReadOnlySpan<Part> sign)
    {
        var parts = new List<Part> { Form.Box(color, 1, 1, 1, 0.1f) };
        foreach (var part in sign)
        {
            // At adds to the offset that the part already has, so a pin stays in its place within
            // the icon. The cube's face is at -0.5, so a part with a depth of 0.1 reaches from
            // -0.46 to -0.56: it is anchored in the block and stands out by 0.06.
            var front = part.At(0, 0, -0.51f);
            // Turning happens around the center of the block, after the move, and so carries the
            // icon to another side. The pitch of 90 takes it from the front to the top.
            parts.AddRange([front, front.Turn(yaw: 90), front.Turn(yaw: 180), front.Turn(yaw: 270), front.Turn(pitch: 90)]);
        }
        return [.. parts];
    }

    static Part Pin(float x, float y) => Form.Box(Paint.White, 0.16f, 0.06f, 0.08f).At(x, y);

    /// <summary>
    /// A flat left side and a half ellipse on the right. The outline runs clockwise from the upper
    /// left corner.
    /// </summary>
    static Part Gate()
    {
        var outline = new List<Vector2> { new(-0.22f, 0.24f) };
        for (int i = 0; i <= 8; i++)
        {
            // The angle starts at the top, so the sine gives x and the cosine gives y. Step 0 is
            // (0.02, 0.24), step 4 is the rightmost point (0.24, 0), and step 8 is (0.02, -0.24).
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 8);
            outline.Add(new(0.02f + sin * 0.22f, cos * 0.24f));
        }
        outline.Add(new(-0.22f, -0.24f));
        return Form.Cut(Paint.White, 0.1f, [.. outline]);
    }

    /// <summary>
    /// One line that steps up and down again, drawn as a closed outline. It is 0.09 thick
    /// throughout, for example from -0.2 to -0.11 at the foot and from 0.12 to 0.21 at the top.
    /// </summary>
    static Part Pulse() => Form.Cut(Paint.White, 0.1f,
        new(-0.34f, -0.2f), new(-0.34f, -0.11f), new(-0.16f, -0.11f), new(-0.16f, 0.21f), new(0.16f, 0.21f), new(0.16f, -0.11f),
        new(0.34f, -0.11f), new(0.34f, -0.2f), new(0.07f, -0.2f), new(0.07f, 0.12f), new(-0.07f, 0.12f), new(-0.07f, -0.2f));

    static Part[] Die()
    {
        // The default vector is the pip in the center. The larger numbers are built from the
        // smaller ones: three is the diagonal of two plus the center, and five is four plus the
        // center.
        ReadOnlySpan<Vector2> one = [default], two = [new(-1, 1), new(1, -1)], three = [.. one, .. two],
            four = [.. two, new(1, 1), new(-1, -1)], five = [.. four, default];
        var parts = new List<Part> { Form.Box(Paint.White, 0.9f, 0.9f, 0.9f, 0.14f) };
        Side(one, 0, 0);
        Side(two, 0, 90);
        Side(three, 0, 180);
        Side(four, 0, 270);
        // Five goes on top. The bottom stays blank, so there is no six.
        Side(five, 90, 0);
        return [.. parts];

        // Moves each pip onto the front and then turns it to its side. A pip of (1, -1) lands at
        // (0.21, -0.21) there. Its center lies on the surface at 0.45, so half of its depth, 0.02,
        // stands out.
        void Side(ReadOnlySpan<Vector2> pips, float pitch, float yaw)
        {
            foreach (var pip in pips)
                parts.Add(Form.Disc(Paint.Purple, 0.085f, 0.04f).At(pip.X * 0.21f, pip.Y * 0.21f, -0.45f).Turn(pitch, yaw));
        }
    }

    /// <summary>
    /// The three tubes overlap slightly in height, so no gaps show: the dark one ends at 0.08 where
    /// the gold one begins at 0.07, and that one ends at 0.37 where the steel cap begins at 0.34.
    /// The second bolt is turned after its move, which takes it to the back.
    /// </summary>
    static ObjectTemplate Battery() => Kit.Thing("Battery", Kit.Box(0.66f, 1, 0.66f), MeshBuilder.Object("Battery",
        Form.Tube(Paint.Ink, 0.32f, 0.56f).At(0, -0.2f),
        Form.Tube(Paint.Gold, 0.33f, 0.3f).At(0, 0.22f),
        Form.Tube(Paint.Steel, 0.13f, 0.16f).At(0, 0.42f),
        Bolt(Paint.Yellow).Scale(0.8f, 0.8f, 1).At(0, -0.2f, -0.31f),
        Bolt(Paint.Yellow).Scale(0.8f, 0.8f, 1).At(0, -0.2f, -0.31f).Turn(yaw: 180))).ForBuilders();

    static Part Bolt(Color color) =>
        Form.Cut(color, 0.08f,
            new(0.06f, 0.3f), new(-0.14f, -0.04f), new(-0.02f, -0.04f),
            new(-0.06f, -0.3f), new(0.14f, 0.06f), new(0.02f, 0.06f)).Glowing(0.5f);

    /// <summary>
    /// A board that shows two digits on both faces. All four digits use the same mesh and start
    /// with the same material, and each has its own component, which the digit manager refers to.
    /// </summary>
    static QBCountingCubeObject CountingCube()
    {
        var digits = new Material("LitCutout") { MainTexture = Assets.Texture("markers/digits") };
        // Shows the top one of the ten digits. Offsetting the texture shows the others.
        var card = Shapes.Quad(new(-0.28f, -0.42f, 0), new(0, 0.84f, 0), new(0.56f, 0, 0));
        // Squeezes the texture's height into its top tenth: 0 becomes 0.9, and 1 stays 1.
        card.TexCoords = [.. card.TexCoords.Select(place => place with { Y = 0.9f + place.Y * 0.1f })];
        // First means the left digit as the reader sees it. Seen from behind, left is at positive
        // x, so the signs of x are swapped for the back.
        var numbers = new QBCountingCubeDigits { FrontFirst = Digit(-0.38f, 1), FrontSecond = Digit(0.38f, 1), BackFirst = Digit(0.38f, -1),
            BackSecond = Digit(-0.38f, -1) };
        var sound = Kit.Sound("world/count");
        var body = MeshBuilder.Object("Counter",
            Form.Box(Paint.Teal, 2, 1.2f, 0.3f, 0.08f),
            Form.Box(Paint.Ink, 0.72f, 0.96f, 0.34f, 0.05f).At(-0.38f, 0),
            Form.Box(Paint.Ink, 0.72f, 0.96f, 0.34f, 0.05f).At(0.38f, 0),
            Form.Box(Paint.White, 1.56f, 0.02f, 0.35f, 0));
        // The digits become children of the body, so they belong to the visual object as well.
        body.With(numbers).Holding(numbers.FrontFirst.Object, numbers.FrontSecond.Object, numbers.BackFirst.Object,
            numbers.BackSecond.Object);
        return Kit.Thing("CountingCube", new QBCountingCubeObject { VisualObject = body, AudioSource = sound, DigitManager = numbers },
            Kit.Box(2, 1.2f, 0.35f),
            body, sound.Object);

        // Side is 1 for the front and -1 for the back. At 0.178 from the middle, the card lies
        // just in front of the dark window, whose face is at 0.17, and of the white line at 0.175.
        QBCountingCubeDigit Digit(float x, int side)
        {
            var digit = new QBCountingCubeDigit { CountingCubeDigitMaterial = digits };
            // The object needs no variable, because the digit component leads back to it through
            // its Object property, which the caller uses.
            _ = new SceneObject("Digit")
            {
                Transform = { LocalPosition = new(x, 0, -0.178f * side), LocalAngles = new(0, side > 0 ? 0 : 180, 0) },
                Components = { new MeshFilter { Mesh = card }, new MeshRenderer { SharedMaterial = digits }, digit },
            };
            return digit;
        }
    }

    /// <summary>
    /// The light, the halo and the bulb share one visual object, but only the bulb is on the logic
    /// layer.
    /// </summary>
    static QBPointLightObject PointLight()
    {
        var light = new Light { Color = "#FFE2A8", Range = 6, Intensity = 0.8f };
        var halo = Kit.Shine("Halo", "halo-1", "#FFDF9A90", 1);
        halo.Add(new FacesCamera { Forward = 0.45f });
        var bulb = MeshBuilder.Object("Bulb",
            Form.Turned("#FFE9A8",
                new(0, 0.34f), new(0.17f, 0.29f), new(0.26f, 0.13f),
                new(0.23f, -0.03f), new(0.13f, -0.16f), new(0.12f, -0.2f)).Glowing(0.85f),
            Form.Tube(Paint.Steel, 0.13f, 0.12f).At(0, -0.24f),
            Form.Tube(Paint.Steel, 0.11f, 0.08f).At(0, -0.33f),
            Form.Tube(Paint.Ink, 0.06f, 0.06f).At(0, -0.39f));
        // Players only see the light and its halo.
        bulb.Layer = Kit.LogicLayer;
        var visual = new SceneObject("Visual") { Children = { bulb, halo, new SceneObject("Light") { Components = { light } } } };
        // The component gets the halo's renderer and transform apart from the light. The first of
        // the three textures is the one that the halo starts with.
        var parts = new QBPointLightObject
        {
            PointLight = light, VisualObject = visual,
            HaloTextures = [Assets.Texture("effects/halo-1"), Assets.Texture("effects/halo-2"), Assets.Texture("effects/halo-3")],
            PointLightPlaneMesh = halo.Get<MeshRenderer>()!, PointLightPlaneTransform = halo.Transform,
        };
        return Kit.Thing("PointLight", parts, Kit.Box(0.6f, 0.8f, 0.6f), visual);
    }

    static QBTextMsgObject TextMessage()
    {
        var (text, renderer) = (new TextMesh { Value = "Hello!", Size = 2, Bold = true }, new MeshRenderer());
        // Readable from the front.
        var writing = new SceneObject("Text") { Transform = { LocalAngles = new(0, 180, 0) }, Components = { renderer, text } };
        // The box has a fixed size of 5 by 2, whatever the length of the text.
        return Kit.Thing("TextMessage", new QBTextMsgObject { TextMesh = text, TextMeshRenderer = renderer, VisualObject = writing },
            Kit.Box(5, 2, 0.4f), writing);
    }

    /// <summary>
    /// Used for both kinds of emitters, which differ only in name and looks here. The caller
    /// decides whether the result is for builders.
    /// </summary>
    static SoundEmitterObject SoundEmitter(string name, params ReadOnlySpan<Part> looks)
    {
        var (visual, sound, check) = (MeshBuilder.Object("Model", MeshBuilder.Turned(looks)), Kit.Sound("ambient/forest", 20),
            new SoundEmitterActiveCheck());
        // The server provides the clip.
        (sound.Clip, sound.Loop) = (null, true);
        // The check sits on the same object as the sound, not on the visible model.
        sound.Object.Add(check);
        return Kit.Thing(name, new SoundEmitterObject { VisualObject = visual, AudioSource = sound, SoundCheck = check },
            Kit.Box(0.9f, 1, 0.8f), visual, sound.Object);
    }

    static Part[] Loudspeaker() =>
    [
        Form.Box(Paint.Wood, 0.72f, 1, 0.56f, 0.07f),
        Form.Box(Paint.Ink, 0.62f, 0.9f, 0.06f).At(0, 0, -0.27f),
        Form.Ring(Paint.Gold, 0.2f, 0.045f).Turn(pitch: 90).At(0, -0.17f, -0.31f),
        Form.Ball(Paint.Slate, 0.13f).At(0, -0.17f, -0.29f),
        Form.Ring(Paint.Gold, 0.1f, 0.03f).Turn(pitch: 90).At(0, 0.24f, -0.31f),
        Form.Ball(Paint.Slate, 0.07f).At(0, 0.24f, -0.29f),
    ];

    /// <summary>
    /// The horn's outline has its wide end at the top. The scale of -1 flips it down to about y =
    /// -0.2, and the pitch of 108 then swings it to about y = 0.06 and z = -0.19, so the horn opens
    /// to the front and slightly upwards.
    /// </summary>
    static Part[] Gramophone() =>
    [
        Form.Box(Paint.Bark, 0.72f, 0.26f, 0.72f, 0.05f).At(0, -0.37f),
        Form.Tube(Paint.Ink, 0.29f, 0.05f).At(0, -0.22f),
        Form.Tube(Paint.Red, 0.1f, 0.07f).At(0, -0.21f),
        Form.Tube(Paint.Gold, 0.05f, 0.42f).Turn(pitch: -20).At(0, -0.02f, 0.24f),
        Form.Turned(Paint.Gold,
            new(0.04f, -0.3f), new(0.07f, -0.1f), new(0.16f, 0.08f), new(0.38f, 0.2f),
            new(0.36f, 0.22f), new(0.14f, 0.1f), new(0, 0.02f)).Scale(1, -1, 1).Turn(pitch: 108).At(0, 0.24f, 0),
    ];

    /// <summary>
    /// Does the work of Block by itself, because the component needs references to the enabler and
    /// to the eye.
    /// </summary>
    static QBObjectEnablerObject ObjectEnabler()
    {
        var enabler = new ObjectEnabler();
        // Eyelid, pupil and highlight have depths of 0.1, 0.14 and 0.17. Each layer therefore
        // stands out in front of the last on every side.
        var eye = MeshBuilder.Object("Eye", BlockParts(Paint.Green,
        [
            Eyelid(),
            Form.Disc(Paint.Ink, 0.13f, 0.14f),
            Form.Disc(Paint.White, 0.04f, 0.17f).At(0.05f, 0.05f),
        ]));
        var parts = new QBObjectEnablerObject { ObjectEnabler = enabler, VisualObject = eye };
        // The enabler goes on the object of the whole block rather than on the eye that it is
        // given beside.
        Kit.Thing("ObjectEnabler", parts, Kit.Box(1, 1, 1), eye).Object.Add(enabler);
        return parts.ForBuilders();
    }

    static Part Eyelid() =>
        Form.Cut(Paint.White, 0.1f,
            new(-0.36f, 0), new(-0.2f, 0.15f), new(0, 0.21f), new(0.2f, 0.15f),
            new(0.36f, 0), new(0.2f, -0.15f), new(0, -0.21f), new(-0.2f, -0.15f));
}
