/*
 * Holds the accessory catalogue as data, built once when the class is initialized. An entry joins
 * the shop's terms with a look, and the look names its parts, movements, textures and sounds by
 * strings, so a misspelt name still compiles. Shapes are text too: building an entry doesn't parse
 * them, and an unknown material or malformed block throws only when AccessoryShape.Read gets the
 * text. The private helpers build records that differ in a few values; they read no static fields,
 * so they can run while All is being filled. Bundle and Find refer to entries by number.
 */
using static Pavuro.Model.AccessoryCategory;

namespace Pavuro.Model;

/// <summary>All accessories, in the order of the shop. New ones use the next id.</summary>
public static class AccessoryKinds
{
    /// <summary>
    /// Numbers must be unique, because Find stops at the first match, and the bundle below refers
    /// to them too. A price left out is 0, which means earned by level, so such an entry needs its
    /// Level: the toadstool has 2, the flies 10 and the crown 20. Category alone decides the slot,
    /// and together with File the asset path: Hat and "toadstool" give the head and
    /// AvatarAccessory/Hat/toadstool, so changing either one changes the path. Readonly protects
    /// the reference, not the elements, and callers share this one array, so treat it as fixed.
    /// </summary>
    public static readonly AccessoryKind[] All =
    [
        // Hats
        new(1, Hat, "toadstool", "Toadstool")
        {
            // The shape below shows how blocks stack. The cream block starts at -1 and is 1 high,
            // so the red ones start at 0, 4 and 7. The snow spots set y and therefore don't raise
            // the top. With x-2 and all10.5, the first spot fills x -4 to -1 at z 10, the
            // outermost layer of the 22 wide red block, which spans -11 to 10. It replaces red
            // cells there instead of sticking out, and its three copies do the same on the other
            // sides. Resizing the red block means moving the spots as well.
            Level = 2,
            Look = new()
            {
                Shape = "Cream 14x1/4; Red 22x4/7, 18x3/6, 10x1/3; Snow 4x2x1 y1 x-2 all10.5, 3x2x1 y4 x1.5 all8.5, 4x1/1 y7 x-7, 4x1/1 y8",
                Effects = [new("smoke", "#F3E3C4B0", 0.15f, 0.4f) { Burst = 9, Cues = [new("Jump")], Life = 0.9f, Speed = 0.5f,
                    Radius = 0.45f, Spreads = true }],
            },
        },
        new(2, Hat, "straw", "Straw Hat", 40)
        {
            Look = new()
            {
                Shape = "Sand 26x1/8, 16x4/5, 12x1/4; DarkRed 18x1/6 y0",
                Parts = [new("Daisy", "Snow 5x5x1//2 y0 x3.5 z-8.5; Yellow 1x1x1 y2 x3.5 z-9.5", 3.5f, 0, -8)],
                Motions = [new("Walk", 0.42f, new AccessoryTrack("Daisy", "Pitch", 0, 0, 0.21f, -24, 0.42f, 0))],
            },
        },
        new(3, Hat, "egg", "Fried Egg", 90)
        {
            IsNew = true, IsShownToNewPlayers = true,
            Look = new()
            {
                Shape = "Snow 20x2/5 y-2, 18x2/5 y0, 4x4x2 y-6 x4 z9, 2x3x6 y-5 x9, 2x4x4 y-6 x-9 z-3, 6x4x2 y-6 x-3 z-9",
                Parts = [new("Yolk", "Yellow 10x2/3 y1, 6x1/2 y3", 0, 1)],
                Motions =
                [
                    new("Walk", 0.42f, new("Yolk", "ScaleY", 0, 0.75f, 0.21f, 1.2f, 0.42f, 0.75f),
                        new("Yolk", "Roll", 0, -5, 0.21f, 5, 0.42f, -5)),
                    new("Jump", 0.9f, new("Yolk", "ScaleY", 0, 1, 0.1f, 0.6f, 0.35f, 1.6f, 0.55f, 0.8f, 0.75f, 1.15f, 0.9f, 1),
                        new("Yolk", "ScaleX", 0, 1, 0.1f, 1.15f, 0.35f, 0.85f, 0.6f, 1.05f, 0.9f, 1))
                    {
                        Loops = false, Then = "Idle",
                    },
                ],
            },
        },
        new(4, Hat, "propeller", "Propeller Cap", 150)
        {
            Discount = 20,
            Look = new()
            {
                Shape = "Blue 18x1/5, 16x2/5, 12x1/4; Yellow 4x2x16 y0, 16x2x4 y0, 4x1x12 y2, 12x1x4 y2; Red 12x1x6/2 y-1 z10; Iron 2x3 y3",
                Parts = [new("Blades", "Red 11x1x4 y5 x6.5; Snow 11x1x4 y5 x-6.5")],
                Motions = [Turn("Idle", 0.5f), Turn("Walk", 2), Turn("Jump", 5)],
            },
        },
        new(5, Hat, "icecream", "Ice Cream, Landed", 180)
        {
            Look = new()
            {
                Shape =
                    "Pink 20x2/5 y-2, 16x2/5 y0, 4x4x2 y-6 x-4 z9, 4x2x2 y-4 x4 z9, 2x4 y-6 x±9, 4x3x2 y-5 x4 z-9, 4x5x2 y-7 x-3 z-9; Wood 10x1/3 y2, 8x2/2 y3, 6x2/2 y5, 4x2/1 y7, 2x1 y9",
                Effects = [new("drop", "#F59AC0", 0.07f, 0.12f) { Rate = 1.5f, Life = 0.7f, Gravity = 5, Radius = 0.5f, Height = -0.25f }],
            },
        },
        new(6, Hat, "duck", "Rubber Duck", 240)
        {
            IsFeatured = true, IsShownToNewPlayers = true,
            Look = new()
            {
                Parts =
                [
                    new("Duck",
                        "Yellow 14x4x18/5, 10x5/3 z4, 6x2x4/1 y3 z-7; Orange 6x1x4/1 y4 z9, 6x1x3/1 y5 z9.5; Iron 1x2x2 y5 x±4.5 z5; Amber 1x2x8 y1 x±7.5", 0, -1),
                ],
                Motions = [new("Swim", 1.2f, new("Duck", "Roll", 0, -12, 0.6f, 12, 1.2f, -12),
                    new("Duck", "Pitch", 0, 0, 0.3f, 7, 0.9f, -7, 1.2f, 0))],
                Sounds = [new("wear/squeak", new AccessoryCue("Jump"))],
            },
        },
        new(7, Hat, "pirate", "Pirate Hat", 300)
        {
            Look = new()
            {
                Shape =
                    "Iron 24x1x18/5, 14x5/4, 22x4x2 y0 z±8, 14x2x2 y4 z±8; Yellow 4x1x2 y4 x±9 z±8, 14x1x2 y6 z±8; Snow 6x3x1 y2 z±9.5, 4x1x1 y1 z±9.5; Iron 1x1x1 y3 x±1.5 z±9.5",
            },
        },
        new(8, Hat, "cake", "Birthday Cake", 350)
        {
            OnSale = Weeks.Even,
            Look = new()
            {
                Shape =
                    "Earth 18x1/5; Cream 18x1/5; Earth 18x1/5; Snow 20x1/6; Pink 12x2/3; Snow 4x2x1 y0 all9.5; Red 2x1 y5 x±4 z±4; no 8x7x10 y-1 z-8; Sky 2x3 y5 z1; Lava 2x1 y8 z1",
                Effects =
                [
                    new("twinkle", "#FFD56A", 0.12f, 0.26f) { Burst = 40, Cues = [new("Wave")], Life = 0.7f, Speed = 2.4f, Gravity = 4,
                        Height = 0.45f, Radius = 0.05f, Spreads = true },
                ],
            },
        },
        new(9, Hat, "cloud", "Private Cloud", 450)
        {
            IsNew = true,
            Look = new()
            {
                Shape = "Rock 18x1x12/4 y2; Snow 10x5/3 y3 x-4, 10x7x12/3 y3 x2 z1, 6x3x8/2 y3 x8, 6x3/2 y3 x-10",
                Effects =
                [
                    new("drop", "#4FA3F0", 0.1f, 0.15f) { Rate = 26, Cues = [new("Idle")], Seconds = 5, Life = 0.75f, Gravity = 6,
                        Height = 0.1f, Radius = 0.6f },
                    new("lightning", "#FFF6B0", 0.9f, 1.1f) { Burst = 1, Cues = [new("Shake"), new("Shake", 0.25f)], Life = 0.16f,
                        Height = -0.3f, Radius = 0.2f, Stays = true },
                    new("glow", "#FFFFFFA0", 1.8f, 2.2f) { Burst = 1, Cues = [new("Shake"), new("Shake", 0.25f)], Life = 0.2f,
                        Height = 0.25f, Radius = 0, Stays = true },
                ],
                Sounds = [new("wear/thunder", new AccessoryCue("Shake", 0.1f))],
            },
        },
        new(10, Hat, "hen", "Hen", 700)
        {
            Level = 5, IsFeatured = true,
            Look = new()
            {
                Shape =
                    "Sand 20x1/6, 16x1/5; Snow 12x3x14/3, 6x5/1 z5, 6x3x3 y4 z-5.5; Red 2x1x4 y9 z5, 2x2x1 y5 z8.5; Amber 2x1x3 y6 z9.5; Iron 1x1x1 y7 x±3.5 z6.5",
                Parts = [new("Wing", "Straw 1x2x8 y2 x6.5", 6, 4) { IsPaired = true }],
                Motions = [Beat("Wing", 110)],
                Sounds = [new("wear/cluck", new AccessoryCue("Nod"))],
            },
        },
        new(11, Hat, "lighthouse", "Lighthouse", 1200)
        {
            Level = 10,
            Look = new()
            {
                Shape = "Rock 18x1/5, 14x1/4; Red 10x2/3; Snow 10x2/3; Red 10x1/3; Iron 12x1/4; Yellow 6x2/1; Red 8x1/2, 4x1/1",
                Parts = [new("Lamp", "", 0, 8)],
                Motions = [new("Idle", 4, new AccessoryTrack("Lamp", "Yaw", 0, 0, 4, 360))],
                Pictures = [Beam(1), Beam(-1)],
                Sounds = [new("wear/foghorn", new AccessoryCue("Wave"))],
            },
        },
        new(12, Hat, "crown", "Crown")
        {
            Level = 20,
            Look = new()
            {
                Shape = "Yellow 20x3/5 y-2, 4x2x2 y1 all9, 2x1x2 y3 all9, 3x2 y1 x±6.5 z±6.5; Red 2x2x1 y-1 all10.5",
                Effects = [new("twinkle", "#FFFFFF", 0.16f, 0.32f) { Rate = 2.5f, Life = 0.7f, Height = 0.1f,
                    Radius = 0.55f, Stays = true }],
            },
        },

        // Back accessories
        new(13, BackAccessories, "pack", "Hiker's Pack", 80)
        {
            Discount = 100, Level = 5,
            Look = new()
            {
                Shape = "DarkWood 10x8x6 y-11 z1, 8x3x2 y-10 z-3; Yellow 2x1x1 y-8 z-4.5; Straw 16x4x4//1 y-3 z1; Iron 2x4x4 y-3 x±4 z1",
                Parts = [new("Pan", "Metal 1x5x5 y-10 x5.5 z1.5", 5, -5, 1.5f)],
                Motions =
                [
                    new("Jump", 0.9f, new AccessoryTrack("Pan", "Roll", 0, 0, 0.15f, 55, 0.3f, 0, 0.45f, 34, 0.6f, 0, 0.72f, 14, 0.9f,
                        0)) { Loops = false, Then = "Idle" },
                    new("Walk", 0.42f, new AccessoryTrack("Pan", "Roll", 0, 0, 0.21f, 10, 0.42f, 0)),
                ],
                Sounds = [new("wear/pan", new AccessoryCue("Jump", 0.3f))],
            },
        },
        new(14, BackAccessories, "fin", "Shark Fin", 260)
        {
            OnSale = Weeks.Odd,
            Look = new()
            {
                Shape = "DarkRock 4x11x2 y-11 z4, 4x9x2 y-11 z2, 4x7x2 y-11 z0, 4x5x2 y-11 z-2, 2x3x2 y-11 z-4",
                Sounds = [new("wear/fin", new AccessoryCue("Swim"))],
            },
        },
        new(15, BackAccessories, "chest", "Treasure Chest", 500)
        {
            Look = new()
            {
                Shape = "Wood 12x5x8 y-10; DarkWood 12x1x8 y-5; Iron 2x6x8 y-10 x±4",
                Parts = [new("Lid", "Wood 12x2x8 y-4, 12x1x6 y-2; Iron 2x2x8 y-4 x±4, 2x1x6 y-2 x±4; Yellow 4x3x1 y-6 z-4.5", 0, -4, 4)],
                Motions = [new("Jump", 0.8f,
                    new AccessoryTrack("Lid", "Pitch", 0, 0, 0.15f, 50, 0.45f, 44, 0.6f, 0, 0.68f, 9, 0.8f, 0)) { Loops =
                        false, Then = "Idle" }],
            },
        },
        new(16, BackAccessories, "key", "Wind-up Key", 900)
        {
            IsFeatured = true,
            Look = new()
            {
                Parts = [new("Key", "Iron 2x2x6 y-5 z2; Yellow 9x9x2//3 y-8 x±7.5 z-2, 6x3x2 y-5 z-2; no 3x3x2 y-5 x±7.5 z-2", 0, -4)],
                Motions =
                [
                    new("Idle", 4, new AccessoryTrack("Key", "Roll", 0, 0, 4, 360)),
                        new("Walk", 1, new AccessoryTrack("Key", "Roll", 0, 0, 1, 360)),
                    new("Dead", 5, new AccessoryTrack("Key", "Roll", 0, 0, 0.6f, 200, 1.6f, 340, 3, 400, 5, 415)) { Loops = false },
                ],
            },
        },
        new(17, BackAccessories, "wings", "Flying Machine No. 7", 1500)
        {
            Level = 8,
            Look = new()
            {
                Shape = "DarkWood 4x6x6 y-7 z1",
                Parts =
                [
                    new("Wing", "Cream 4x9x1 y-6 x4 z-1.5, 4x7x1 y0 x12 z-1.5; Orange 4x8x1 y-3 x8 z-1.5, 4x6x1 y3 x16 z-1.5; " +
                        "DarkWood 6x1x2 y3 x3 z-2, 4x1x2 y5 x8 z-2, 4x1x2 y7 x12 z-2, 4x1x2 y9 x16 z-2", 2, 2, -1.5f) { IsPaired = true },
                ],
                Motions =
                [
                    new("Idle", 3.6f, new AccessoryTrack("Wing", "Roll", 0, -20, 1.8f, -17, 3.6f, -20)),
                    new("Walk", 0.84f, new AccessoryTrack("Wing", "Roll", 0, -6, 0.42f, 3, 0.84f, -6)),
                    new("Jump", 0.3f, new AccessoryTrack("Wing", "Roll", 0, 28, 0.15f, -32, 0.3f, 28)),
                    new("Swim", 1.1f, new("Wing", "Yaw", 0, -25, 0.4f, 50, 1.1f, -25), new("Wing", "Roll", 0, 5, 0.55f, -10, 1.1f, 5)),
                ],
            },
        },
        new(18, BackAccessories, "cat", "Cat in a Basket", 2400)
        {
            Level = 12, IsShownToNewPlayers = true,
            Look = new()
            {
                Shape = "Straw 12x6x8/1 y-11; Sand 14x1x10/1 y-5; Iron 2x2x2 y-4 x±3 z-4, 2x6x2 y-11 x5 z-4",
                Parts =
                [
                    new("Cat",
                        "Iron 8x6x6/1 y-4 z-1, 2x2x2 y2 x±3 z-1; Snow 4x2x1 y-3 z-4.5; Pink 2x1x1 y-1 z-4.5; Yellow 2x2x1 y0 x±2 z-4.5", 0,
                        -4, -1),
                ],
                Motions =
                [
                    new("Idle", 8, new AccessoryTrack("Cat", "Yaw", 0, 0, 1, 25, 3, 25, 4.2f, -25, 6.6f, -25, 7.4f, 0, 8, 0)),
                    new("Walk", 0.42f, new AccessoryTrack("Cat", "Y", 0, 0, 0.21f, -0.03f, 0.42f, 0)),
                    new("Swim", 1.2f, new AccessoryTrack("Cat", "Y", 0, -0.3f, 0.6f, -0.27f, 1.2f, -0.3f)),
                ],
                Pictures = [Eyelid(2), Eyelid(-2)],
                Sounds = [new("wear/meow", new AccessoryCue("Wave"))],
            },
        },

        // Particles
        new(19, Particles, "bubbles", "Soap Bubbles", 60)
        {
            Look = new()
            {
                Effects =
                [
                    new("bubble", "#FFFFFF", 0.08f, 0.22f) { Rate = 5, MovingRate = 5, Life = 2.6f, Speed = 0.45f, Radius = 0.55f },
                    new("bubble", "#FFFFFF", 0.08f, 0.22f) { Burst = 20, Cues = [new("Wave")], Life = 2.4f, Speed = 0.9f, Height = 0.3f,
                        Radius = 0.4f, Spreads = true },
                ],
            },
        },
        new(20, Particles, "leaves", "Autumn", 120)
        {
            Look = new() { Effects = [Leaf("#FFB050"), Leaf("#FF6040")] },
        },
        new(21, Particles, "golddust", "Gold Dust", 200)
        {
            Look = new() { Effects =
                [new("twinkle", "#FFC820", 0.12f, 0.24f) { Rate = 14, MovingRate = 14, Life = 1.8f, Radius = 0.45f, Trails = true }] },
        },
        new(22, Particles, "stars", "Seeing Stars", 280)
        {
            Look = new()
            {
                Parts = [new("Ring", "", 0, 27)],
                Motions = [new("Idle", 1.5f, new AccessoryTrack("Ring", "Yaw", 0, 0, 1.5f, 360))],
                Effects = [new("star", "#FFD23A", 0.18f, 0.18f) { Burst = 6, Cues = [new("Dead"), new("Shake")], Life = 3, Radius = 0.6f,
                    Part = "Ring", Stays = true }],
            },
        },
        new(23, Particles, "hotsoles", "Hot Soles", 600)
        {
            Level = 7, IsNew = true,
            Look = new()
            {
                Effects =
                [
                    new("flame", "#FFFFFF", 0.16f, 0.3f) { MovingRate = 30, Life = 0.45f, Speed = 0.5f, Height = -0.52f, Radius = 0.18f },
                    new("smoke", "#5A5A5A80", 0.2f, 0.4f) { MovingRate = 6, Life = 1.1f, Speed = 0.7f, Height = -0.4f, Radius = 0.15f },
                ],
            },
        },
        new(24, Particles, "flies", "Flies")
        {
            Level = 10,
            Look = new() { Effects =
                [new("dust", "#101010", 0.04f, 0.04f) { Rate = 9, MovingRate = 2, Life = 1.4f, Speed = 0.6f, Height = 1.1f, Radius = 0.45f,
                    Spreads = true, Stays = true }] },
        },
    ];

    /// <summary>The current offer.</summary>
    public static readonly AccessoryBundleKind Bundle = new(1, "Treasure Hunt", [7, 15, 21], Discount: 25, Level: 4);

    /// <summary>
    /// Searches from the start by Number, not by position, so entries can be reordered for the shop
    /// without changing what a stored id means. Find(7) gives the Pirate Hat; Find(0) and Find(25)
    /// give null, as no entry has these numbers. An id saved earlier also gives null once its entry
    /// is removed, so callers must handle that case. The ids in Bundle can be resolved the same
    /// way: 7, 15 and 21 are the Pirate Hat, the Treasure Chest and the Gold Dust, which cost 300,
    /// 500 and 200, or 1000 gold before any discount.
    /// </summary>
    public static AccessoryKind? Find(int number) => Array.Find(All, kind => kind.Number == number);

    /// <summary>
    /// The track is one full turn in one second, and Speed scales it, so the argument is the number
    /// of turns per second: 0.5 takes two seconds a turn, 2 half a second and 5 a fifth. It keeps
    /// the default Loops, and as 360 degrees looks the same as 0, the restart doesn't show. The
    /// part's name is fixed, so a look that uses this must have a part called "Blades". That part
    /// keeps its hinge at x 0 and z 0, midway between the two blades at 6.5 and -6.5, so they
    /// circle the cap's middle.
    /// </summary>
    static AccessoryAnimation Turn(string when, float timesASecond) =>
        new(when, 1, new AccessoryTrack("Blades", "Yaw", 0, 0, 1, 360)) { Speed = timesASecond };

    /// <summary>Beats three times.</summary>
    static AccessoryAnimation Beat(string wing, float degrees) =>
        new("Jump", 0.75f, new AccessoryTrack(wing, "Roll", 0, 0, 0.12f, degrees, 0.25f, 0, 0.37f, degrees, 0.5f, 0, 0.62f, degrees, 0.75f,
            0)) { Loops = false, Then = "Idle" };

    /// <param name="side">1 or -1.</param>
    static AccessoryPicture Beam(int side) =>
        new("trail", "Lamp", 34, 7, 20 * side, 8, 0) { Glows = true, Colour = "#FFE08A70", Turned = side > 0 ? 180 : 0 };

    /// <summary>
    /// Strip pairs a column with its first frame: column 0 from frame 0, 1 from 88, 2 from 91 and 0
    /// again from 94, until 96 restarts it. At 24 frames per second that is a four second cycle
    /// with a change of six frames, or a quarter of a second. Both eyes share the strip and so
    /// change together. The picture must match the cat's yellow 2x2x1 blocks: x is their centre, 2
    /// or -2, and y 1 is the middle of their two layers. Their outer face is at z -5, so -5.1 puts
    /// the picture just in front of it.
    /// </summary>
    static AccessoryPicture Eyelid(float x) =>
        new("eyelids", "Cat", 2, 2, x, 1, -5.1f) { Columns = 4, Strip = [0, 0, 1, 88, 2, 91, 0, 94], Frames = 96 };

    /// <summary>
    /// Autumn uses this once per colour, so its totals are double the rates here: 4 leaves a second
    /// while standing and 12 while moving. With a life of 2.6 seconds, about 10 or 31 are in the
    /// air at once, which matters when raising a rate or the life. Cues stay empty, so the effect
    /// is permanent and Burst and Seconds play no part. Speed stays 0, so leaves start without a
    /// push of their own and gravity alone brings them down from 1.5 meters above the slot, spread
    /// over a radius of 0.6.
    /// </summary>
    static AccessoryEffect Leaf(string color) =>
        new("leaf", color, 0.12f, 0.2f) { Rate = 2, MovingRate = 6, Life = 2.6f, Gravity = 0.35f, Height = 1.5f, Radius = 0.6f };
}
