/*
 * Builds the models of weapons and pickups in code, from boxes, tubes, balls, rings and cut or
 * turned outlines. The Make methods run once, when the static fields are initialized, and hand a
 * muzzle point and a list of parts to Gear, which joins them into one mesh. The methods that
 * return Part[] build a new array on each call and leave the joining to their caller. Calls on a
 * part apply in the order written: a Turn after an At also swings the part around the origin,
 * which for gear is the grip.
 */
namespace Pavuro.Content;

/// <summary>The models of all weapons and of what else can be picked up.</summary>
static class Arsenal
{
    /// <summary>
    /// Pairs and fans reuse the parts of the single weapon. The two six-shooters sit 0.24 to either
    /// side while the muzzle stays at x = 0, so shots leave from between them. The outer throwing
    /// stars are rolled before they are moved, so they turn around their own centers. The three
    /// stars lie at z = 0, -0.08 and -0.16; a star is at most 0.075 thick, so neighbors don't cut
    /// into each other.
    /// </summary>
    internal static readonly Gear
        Blaster = MakeBlaster(), ImpulseGun = MakeImpulseGun(), Bazooka = MakeBazooka(), RailGun = MakeRailGun(), Shotgun = MakeShotgun(),
        Sword = MakeSword(), Flamethrower = MakeFlamethrower(), CubeGun = MakeCubeGun(), HealRay = MakeHealRay(), MouseGun = MakeMouseGun(), GrowthGun = MakeGrowthGun(), SlapGun = MakeSlapGun(),
        SixShooter = new("SixShooter", new(0, 0.14f, 0.56f), Revolver()),
        SixShooters = new("DoubleSixShooter", new(0, 0.14f, 0.56f), [.. Shifted(Revolver(), -0.24f), .. Shifted(Revolver(), 0.24f)]),
        ThrowingStar = new("ThrowingStar", new(0, 0, 0.3f), Star()),
        ThrowingStars = new("MultiThrowingStar", new(0, 0, 0.3f),
        [
            .. Star().Select(part => part.Turn(roll: 20).At(0.2f, -0.03f, -0.08f)),
            .. Star().Select(part => part.At(0, 0.08f)),
            .. Star().Select(part => part.Turn(roll: -20).At(-0.2f, -0.03f, -0.16f)),
        ]);

    /// <summary>Of what would hide too much right before the eyes.</summary>
    const float Bulky = 0.6f;

    /// <summary>
    /// At adds to the place a part already has, so the model keeps its shape and moves sideways as
    /// a whole. Select is lazy; the spread in the field initializer runs it.
    /// </summary>
    static IEnumerable<Part> Shifted(Part[] parts, float x) => parts.Select(part => part.At(x, 0));

    /// <summary>
    /// Tilted before it is moved, so it leans around its own middle, and z just slides it along the
    /// gun.
    /// </summary>
    static Part Grip(Color color, float z = 0) => Form.Box(color, 0.11f, 0.26f, 0.14f, 0.035f).Turn(pitch: 14).At(0, -0.06f, z);

    /// <summary>A tube that points forward.</summary>
    static Part Barrel(Color color, float radius, float length, float front = -1) => Form.Tube(color, radius, length, front).Turn(pitch: 90);

    /// <summary>
    /// The body ends at z = 0.12 + 0.25 = 0.37 and the barrel starts at 0.46 - 0.15 = 0.31, so they
    /// overlap and leave no gap. The white strip is 0.22 wide on a body of 0.2 and stands out by
    /// 0.01 on each side.
    /// </summary>
    static Gear MakeBlaster() => new("CenterGun", new(0, 0.15f, 0.72f), Grip(Paint.Ink), Form.Box(Paint.Blue, 0.2f, 0.22f, 0.5f, 0.05f).At(0, 0.15f, 0.12f),
        Barrel(Paint.Steel, 0.07f, 0.3f).At(0, 0.16f, 0.46f),
        Barrel(Paint.Orange, 0.1f, 0.09f).At(0, 0.16f, 0.64f), Form.Tube(Paint.Yellow, 0.07f, 0.14f).At(0, 0.3f, 0.05f).Glowing(0.5f),
        Form.Box(Paint.White, 0.22f, 0.05f, 0.36f, 0.01f).At(0, 0.14f, 0.12f));

    /// <summary>
    /// A ring lies flat until it is turned; pitch 90 puts it around the barrel like a collar.
    /// Barrel, rings, ball and muzzle share the height 0.15, so shots leave along the axis of the
    /// barrel. Move them together.
    /// </summary>
    static Gear MakeImpulseGun() =>
        new("ImpulseGun", new(0, 0.15f, 0.7f), Grip(Paint.Ink), Form.Box(Paint.Teal, 0.2f, 0.22f, 0.4f, 0.05f).At(0, 0.15f, 0.05f),
        Barrel(Paint.White, 0.08f, 0.4f, 0.24f).At(0, 0.15f, 0.44f),
        Barrel(Paint.Ink, 0.2f, 0.02f).At(0, 0.15f, 0.645f), Form.Ball(Paint.Sky, 0.09f).At(0, 0.15f, 0.62f).Glowing(0.8f),
        Form.Ring(Paint.Gold, 0.13f, 0.03f).Turn(pitch: 90).At(0, 0.15f, 0.33f), Form.Ring(Paint.Gold, 0.17f, 0.03f).Turn(pitch: 90).At(0, 0.15f, 0.46f))
    {
        ScaleInView = Bulky,
    };

    /// <summary>
    /// The points of a turned outline are radius and height, and pitch 90 makes height point
    /// forward. The tip of the rocket is therefore at z = 0.74 + 0.2 = 0.94, a little ahead of the
    /// muzzle at 0.9.
    /// </summary>
    static Gear MakeBazooka() => new("Bazooka", new(0, 0.22f, 0.9f), Grip(Paint.Ink, 0.12f), Barrel(Paint.Green, 0.15f, 1.1f).At(0, 0.22f, 0.1f),
        Barrel(Paint.Ink, 0.17f, 0.1f, 0.21f).At(0, 0.22f, 0.66f), Barrel(Paint.Ink, 0.22f, 0.14f, 0.16f).At(0, 0.22f, -0.48f),
        Form.Turned(Paint.Red, new(0, 0.2f), new(0.07f, 0.1f), new(0.12f, -0.06f), new(0.12f, -0.1f)).Turn(pitch: 90).At(0, 0.22f, 0.74f),
        Form.Box(Paint.Ink, 0.05f, 0.14f, 0.16f).At(0.1f, 0.4f, 0.2f), Barrel(Paint.Yellow, 0.158f, 0.07f).At(0, 0.22f, 0.34f))
    {
        // Replaces both defaults of Gear: smaller than 0.75, and farther right, lower and farther
        // from the eyes than (0.3, -0.32, 0.62), which keeps a tube 1.1 long from filling the
        // view.
        ScaleInView = 0.5f, PlaceInView = new(0.34f, -0.42f, 0.72f),
    };

    /// <summary>
    /// The rails lie 0.1 above and below the glowing tube. Its top is at 0.17 + 0.045 = 0.215 and
    /// the upper rail starts at 0.27 - 0.035 = 0.235, so a gap of 0.02 keeps the two apart. The
    /// three blue frames are 0.3 high and reach past both rails, so they seem to clamp them.
    /// </summary>
    static Gear MakeRailGun() => new("RailGun", new(0, 0.17f, 0.98f), Grip(Paint.Ink), Form.Box(Paint.Slate, 0.2f, 0.26f, 0.5f, 0.05f).At(0, 0.17f, -0.04f),
        Form.Box(Paint.White, 0.08f, 0.07f, 0.95f, 0.02f).At(0, 0.27f, 0.5f), Form.Box(Paint.White, 0.08f, 0.07f, 0.95f, 0.02f).At(0, 0.07f, 0.5f),
        Barrel("#7CE0FF", 0.045f, 0.85f).At(0, 0.17f, 0.45f).Glowing(), Form.Box(Paint.Blue, 0.13f, 0.3f, 0.06f).At(0, 0.17f, 0.4f),
        Form.Box(Paint.Blue, 0.13f, 0.3f, 0.06f).At(0, 0.17f, 0.66f), Form.Box(Paint.Blue, 0.13f, 0.3f, 0.06f).At(0, 0.17f, 0.92f),
        Barrel(Paint.Ink, 0.05f, 0.28f).At(0, 0.35f, 0))
    {
        ScaleInView = 0.6f, PlaceInView = new(0.3f, -0.34f, 0.66f),
    };

    /// <summary>
    /// Has no Grip; the tilted stock takes its place. The barrels are 0.06 from the middle and have
    /// a radius of 0.06, so they just touch. The muzzle is between them, 0.03 ahead of their ends
    /// at z = 0.83.
    /// </summary>
    static Gear MakeShotgun() => new("Shotgun", new(0, 0.15f, 0.86f), Form.Box(Paint.Bark, 0.12f, 0.2f, 0.44f, 0.05f).Turn(pitch: -16).At(0, 0.02f, -0.22f),
        Form.Box(Paint.Steel, 0.17f, 0.18f, 0.26f, 0.04f).At(0, 0.12f, 0.08f), Barrel(Paint.Ink, 0.06f, 0.66f).At(-0.06f, 0.17f, 0.5f),
        Barrel(Paint.Ink, 0.06f, 0.66f).At(0.06f, 0.17f, 0.5f), Form.Box(Paint.Wood, 0.18f, 0.11f, 0.3f, 0.04f).At(0, 0.08f, 0.42f),
        Form.Box(Paint.Gold, 0.25f, 0.14f, 0.04f).At(0, 0.17f, 0.78f));

    /// <summary>
    /// The sword is laid out upright along y, and Lean then tips its parts. Outlines are drawn in x
    /// and y, so yaw 90 makes the width of the blade run fore and aft, as the guard does. The
    /// muzzle is about 0.78 from the grip, along the leaning blade.
    /// </summary>
    static Gear MakeSword() => new("Sword", new(0, 0.6f, 0.5f), Lean(Form.Tube(Paint.Bark, 0.055f, 0.3f)), Lean(Form.Ball(Paint.Gold, 0.08f).At(0, -0.18f)),
        Lean(Form.Box(Paint.Gold, 0.1f, 0.09f, 0.42f, 0.03f).At(0, 0.18f)),
        Lean(Form.Cut("#D8E2EE", 0.07f, new(-0.11f, 0.2f), new(-0.11f, 1), new(0, 1.2f), new(0.11f, 1), new(0.11f, 0.2f)).Turn(yaw: 90)),
        Lean(Form.Box(Paint.Steel, 0.08f, 0.7f, 0.04f, 0.01f).At(0, 0.58f)));

    /// <summary>
    /// Has to come after At: the turn is around the grip, so parts already moved along the sword
    /// stay in line. The tip of the blade at height 1.2 lands at about y = 0.95, z = 0.74.
    /// </summary>
    static Part Lean(Part part) => part.Turn(pitch: 38);

    /// <summary>
    /// The flame isn't turned like the barrels, so it stands upright at the nozzle. The yellow band
    /// has a radius of 0.146 on a tank of 0.14, just enough to show.
    /// </summary>
    static Gear MakeFlamethrower() =>
        new("Flamethrower", new(0, 0.14f, 0.88f), Grip(Paint.Ink), Form.Box(Paint.Ink, 0.16f, 0.17f, 0.44f, 0.04f).At(0, 0.14f, 0.1f),
        Barrel(Paint.Red, 0.14f, 0.46f).At(0, -0.1f, 0.34f), Barrel(Paint.Yellow, 0.146f, 0.07f).At(0, -0.1f, 0.34f),
        Barrel(Paint.Steel, 0.05f, 0.4f).At(0, 0.15f, 0.5f), Barrel(Paint.Steel, 0.06f, 0.12f, 0.11f).At(0, 0.15f, 0.74f),
        Form.Turned(Paint.Orange, new(0, 0.12f), new(0.05f, 0), new(0.03f, -0.05f), new(0, -0.06f)).At(0, 0.08f, 0.84f).Glowing());

    /// <summary>
    /// The claws are a quarter turn apart and start at 45 degrees, which puts them at the corners
    /// of the square body and not at its sides.
    /// </summary>
    static Gear MakeCubeGun() => new("CubeGun", new(0, 0.16f, 0.75f), Grip(Paint.Ink), Form.Box(Paint.Yellow, 0.28f, 0.28f, 0.44f, 0.05f).At(0, 0.16f, 0.1f),
        Form.Box(Paint.Ink, 0.3f, 0.06f, 0.32f, 0.01f).At(0, 0.16f, 0.1f),
        Claw(45), Claw(135), Claw(225), Claw(315))
    {
        ScaleInView = Bulky,
    };

    /// <summary>
    /// The first At sets the distance from the axis, Turn swings the claw around that axis, and the
    /// second At lifts it to the middle of the body. With roll 45, the 0.155 becomes about 0.11
    /// sideways and 0.11 up, so the claw ends up at height 0.27.
    /// </summary>
    static Part Claw(float roll) => Form.Box(Paint.Steel, 0.06f, 0.05f, 0.42f, 0.015f).At(0, 0.155f, 0.46f).Turn(roll: roll).At(0, 0.16f);

    /// <summary>
    /// Serves both the single and the double six-shooter, so a change here shows in both.
    /// </summary>
    static Part[] Revolver() =>
    [
        Form.Box(Paint.Wood, 0.1f, 0.27f, 0.13f, 0.04f).Turn(pitch: 24).At(0, -0.06f, -0.05f), Form.Box(Paint.Steel, 0.1f, 0.16f, 0.26f, 0.03f).At(0, 0.11f, 0.07f),
        Barrel(Paint.Slate, 0.09f, 0.17f).At(0, 0.13f, 0.1f),
        Barrel(Paint.Steel, 0.045f, 0.34f).At(0, 0.16f, 0.35f), Form.Box(Paint.Gold, 0.03f, 0.06f, 0.04f).At(0, 0.22f, 0.49f),
        Form.Box(Paint.Gold, 0.04f, 0.1f, 0.05f).Turn(pitch: -30).At(0, 0.22f, -0.07f),
    ];

    /// <summary>
    /// The red star is 0.075 thick and the steel one 0.06, so the red shows on both faces. Pitch 90
    /// brings the ring into the plane of the stars.
    /// </summary>
    internal static Part[] Star() => [Form.Cut(Paint.Steel, 0.06f, Form.Star(4, 0.34f, 0.11f)), Form.Ring(Paint.Ink, 0.06f, 0.025f).Turn(pitch: 90),
        Form.Cut(Paint.Red, 0.075f, Form.Star(4, 0.17f, 0.075f))];

    /// <summary>
    /// The narrow end of the outline becomes the snout: it ends at z = 0.14 + 0.42 = 0.56, inside
    /// the glowing nose. Barrel has already turned the last part by 90, so the further -35 leaves
    /// it at 55.
    /// </summary>
    static Gear MakeMouseGun() =>
        new("MouseGun", new(0, 0.15f, 0.7f), Grip(Paint.Ink), Form.Turned("#C9B8D8", new(0, 0.42f), new(0.06f, 0.38f), new(0.16f, 0.12f), new(0.17f, -0.06f),
        new(0.1f, -0.2f), new(0, -0.22f)).Turn(pitch: 90).At(0, 0.16f, 0.14f),
        LogicTemplates.Disc(Paint.Pink, 0.11f, 0.04f).At(-0.14f, 0.33f, 0.1f), LogicTemplates.Disc(Paint.Pink, 0.11f, 0.04f).At(0.14f, 0.33f, 0.1f),
        Form.Ball(Paint.Pink, 0.06f).At(0, 0.16f, 0.58f).Glowing(0.5f),
        Form.Ball(Paint.Ink, 0.03f).At(-0.08f, 0.24f, 0.38f), Form.Ball(Paint.Ink, 0.03f).At(0.08f, 0.24f, 0.38f),
        Barrel(Paint.Pink, 0.025f, 0.3f).Turn(pitch: -35).At(0, 0.24f, -0.2f))
    {
        // A fifth smaller than the default of 0.75.
        ScaleInView = Bulky,
    };

    /// <summary>
    /// The rings widen toward the muzzle, from 0.1 through 0.13 to 0.17. Yaw 90 turns the faces of
    /// the arrow to the sides of the gun, while its tip still points up.
    /// </summary>
    static Gear MakeGrowthGun() =>
        new("GrowthGun", new(0, 0.15f, 0.7f), Grip(Paint.Ink), Form.Box(Paint.Green, 0.2f, 0.22f, 0.42f, 0.06f).At(0, 0.15f, 0.08f),
        Barrel(Paint.White, 0.05f, 0.36f, 0.13f).At(0, 0.15f, 0.46f), Barrel(Paint.Ink, 0.1f, 0.02f).At(0, 0.15f, 0.645f),
        Form.Ring(Paint.Green, 0.1f, 0.03f).Turn(pitch: 90).At(0, 0.15f, 0.36f), Form.Ring(Paint.Green, 0.13f, 0.03f).Turn(pitch: 90).At(0, 0.15f, 0.48f),
        Form.Ring(Paint.Green, 0.17f, 0.035f).Turn(pitch: 90).At(0, 0.15f, 0.62f),
        Form.Cut(Paint.Yellow, 0.1f, new(0, 0.16f), new(0.12f, 0.02f), new(0.05f, 0.02f), new(0.05f, -0.1f), new(-0.05f, -0.1f), new(-0.05f, 0.02f),
        new(-0.12f, 0.02f)).Turn(yaw: 90).At(0, 0.36f, 0.06f).Glowing(0.3f))
    {
        ScaleInView = Bulky,
    };

    /// <summary>
    /// The cross is 0.24 deep and the body 0.22 wide, so it stands out by 0.01 on both sides. With
    /// a depth below the width it would vanish inside.
    /// </summary>
    static Gear MakeHealRay() => new("HealRay", new(0, 0.15f, 0.72f), Grip(Paint.Ink), Form.Box(Paint.White, 0.22f, 0.24f, 0.46f, 0.07f).At(0, 0.15f, 0.08f),
        Cross(Paint.Red, 0.24f).At(0, 0.16f, 0.08f), Barrel(Paint.White, 0.08f, 0.26f).At(0, 0.15f, 0.42f),
        Form.Ring(Paint.Green, 0.12f, 0.035f).Turn(pitch: 90).At(0, 0.15f, 0.56f), Form.Ball("#5CF2A0", 0.09f).At(0, 0.15f, 0.58f).Glowing())
    {
        ScaleInView = Bulky,
    };

    /// <summary>A cross that goes through from side to side.</summary>
    static Part Cross(Color color, float depth) =>
        Form.Cut(color, depth, new(-0.03f, 0.09f), new(0.03f, 0.09f), new(0.03f, 0.03f), new(0.09f, 0.03f), new(0.09f, -0.03f), new(0.03f, -0.03f),
        new(0.03f, -0.09f), new(-0.03f, -0.09f), new(-0.03f, -0.03f), new(-0.09f, -0.03f), new(-0.09f, 0.03f), new(-0.03f, 0.03f)).Turn(yaw: 90);

    /// <summary>
    /// The fingers form mirrored pairs, the inner ones 0.04 higher. The thumb is on one side, so
    /// this model isn't symmetric.
    /// </summary>
    static Gear MakeSlapGun() => new("SlapGun", new(0, 0.2f, 0.8f), Grip(Paint.Ink), Form.Box(Paint.Orange, 0.2f, 0.22f, 0.36f, 0.05f).At(0, 0.15f, 0.06f),
        Barrel(Paint.Steel, 0.045f, 0.3f).At(0, 0.15f, 0.36f), Form.Box(Paint.White, 0.3f, 0.3f, 0.12f, 0.05f).At(0, 0.18f, 0.56f),
        Finger(-0.11f, 0.42f), Finger(-0.037f, 0.46f), Finger(0.037f, 0.46f), Finger(0.11f, 0.42f),
        Form.Box(Paint.White, 0.08f, 0.2f, 0.1f, 0.035f).Turn(roll: -50).At(0.2f, 0.2f, 0.56f), Barrel(Paint.Red, 0.11f, 0.06f).At(0, 0.15f, 0.48f));

    /// <summary>
    /// Fingers are 0.066 wide and about 0.074 apart, which leaves narrow gaps. Their z is that of
    /// the palm.
    /// </summary>
    static Part Finger(float x, float y) => Form.Box(Paint.White, 0.066f, 0.24f, 0.1f, 0.03f).At(x, y, 0.56f);

    /// <summary>
    /// The red bars are 0.38 deep and the case 0.34, so the cross shows on front and back.
    /// </summary>
    internal static Part[] FirstAid() =>
    [
        Form.Box(Paint.White, 0.8f, 0.56f, 0.34f, 0.07f), Form.Box(Paint.Red, 0.14f, 0.4f, 0.38f, 0.02f), Form.Box(Paint.Red, 0.4f, 0.14f, 0.38f, 0.02f),
        Form.Box(Paint.Red, 0.36f, 0.06f, 0.1f).At(0, 0.38f), Form.Box(Paint.Red, 0.06f, 0.12f, 0.1f).At(-0.15f, 0.32f),
        Form.Box(Paint.Red, 0.06f, 0.12f, 0.1f).At(0.15f, 0.32f),
    ];

    internal static Part[] Potion() =>
    [
        Form.Turned("#6BE06A", new(0.1f, 0.2f), new(0.12f, 0.12f), new(0.3f, -0.1f), new(0.36f, -0.3f), new(0.3f, -0.42f), new(0, -0.42f)).Glowing(0.45f),
        Form.Tube(Paint.Glass, 0.12f, 0.22f).At(0, 0.28f), Form.Tube(Paint.Wood, 0.1f, 0.14f).At(0, 0.44f),
        Form.Ring(Paint.Gold, 0.12f, 0.035f).At(0, 0.18f), Form.Ball(Paint.White, 0.07f).At(0.05f, -0.16f, 0.27f),
        Form.Ball(Paint.White, 0.05f).At(-0.12f, -0.28f, 0.32f), Form.Ball(Paint.White, 0.05f).At(0.1f, -0.2f, -0.27f),
    ];

    /// <summary>
    /// The face looks toward positive z: the strip of skin reaches 0.31 and the head 0.29. The two
    /// ribbon ends hang behind, at -0.33.
    /// </summary>
    internal static Part[] Ninja() =>
    [
        Form.Box(Paint.Ink, 0.66f, 0.64f, 0.58f, 0.1f), Form.Box(Paint.Skin, 0.48f, 0.17f, 0.06f, 0.03f).At(0, -0.02f, 0.28f),
        Form.Box(Paint.Ink, 0.07f, 0.1f, 0.04f, 0.01f).At(-0.12f, -0.02f, 0.31f), Form.Box(Paint.Ink, 0.07f, 0.1f, 0.04f, 0.01f).At(0.12f, -0.02f, 0.31f),
        Form.Box(Paint.Red, 0.69f, 0.1f, 0.61f, 0.02f).At(0, 0.13f), Form.Box(Paint.Red, 0.12f, 0.34f, 0.05f).Turn(roll: 28).At(0.1f, 0, -0.33f),
        Form.Box(Paint.Red, 0.12f, 0.3f, 0.05f).Turn(roll: -24).At(-0.08f, 0, -0.33f),
    ];

    internal static Part[] Cheese() =>
    [
        Form.Cut(Paint.Gold, 0.44f, new(-0.45f, -0.25f), new(0.45f, -0.25f), new(0.45f, 0.25f)), Hole(0.24f, -0.04f, 0.09f), Hole(0.02f, -0.13f, 0.06f),
        Hole(0.35f, 0.12f, 0.05f), Form.Ball("#E0952A", 0.08f).Scale(1, 0.5f, 1).At(0.1f, 0.05f, 0.05f),
    ];

    /// <summary>
    /// Nothing is cut out: the disc is 0.45 deep in a wedge of 0.44, so it shows by 0.005 on each
    /// side.
    /// </summary>
    static Part Hole(float x, float y, float radius) => LogicTemplates.Disc("#E0952A", radius, 0.45f).At(x, y);

    internal static Part[] Mushroom()
    {
        var parts = new List<Part>
        {
            Form.Turned(Paint.Cream, new(0, 0.1f), new(0.16f, 0.05f), new(0.15f, -0.2f), new(0.21f, -0.38f), new(0, -0.4f)),
            Form.Turned(Paint.Red, new(0, 0.42f), new(0.24f, 0.36f), new(0.42f, 0.16f), new(0.45f, 0), new(0.36f, -0.05f), new(0, 0.02f)),
            Form.Ball(Paint.White, 0.12f).Scale(1, 0.4f, 1).At(0, 0.41f),
            Form.Ball(Paint.Ink, 0.035f).Scale(1, 1.5f, 1).At(-0.06f, -0.14f, 0.15f), Form.Ball(Paint.Ink, 0.035f).Scale(1, 1.5f, 1).At(0.06f, -0.14f, 0.15f),
        };
        // The last Turn comes after At and so carries the spot around the stem, to 0, 72, 144, 216
        // and 288 degrees.
        for (int i = 0; i < 5; i++)
            parts.Add(Form.Ball(Paint.White, 0.1f).Scale(1, 1, 0.4f).Turn(pitch: -42).At(0, 0.22f, 0.37f).Turn(yaw: i * 72));
        return [.. parts];
    }
}
