/*
 * Draws the interface icons as white silhouettes and saves one PNG per icon, named after its key.
 * The fields hold shapes that are used by several icons or are long to write; the dictionary
 * combines them with others through union, intersection and difference, and Save draws each result
 * on a canvas of its own. Coordinates run from 0 to 1 with y downward, and angles of arcs start at
 * the top and grow clockwise. There is only one color, so inner details have to be cut out as
 * holes or gaps. The shapes must be initialized before the dictionary that reads them.
 */
using static Pavuro.Painter.Shape;

namespace Pavuro.Painter;

/// <summary>The flat white icons of the interface, readable at 24 pixels.</summary>
static class Icons
{
    /// <summary>
    /// Eight times the 24 pixels at which the icons still have to be readable.
    /// </summary>
    const int Width = 192;
    /// <summary>
    /// Line widths as a share of the image. At 24 pixels they are 2.6 and 2 pixels wide, so much
    /// thinner lines or gaps would blur.
    /// </summary>
    const float Thick = 0.11f, Thin = 0.085f;

    /// <summary>
    /// Also gives "down", "previous" and "up" by turning, so a change here affects four icons.
    /// </summary>
    static readonly Shape right = Line(0.14f, 0.36f, 0.16f, 0.68f, 0.5f, 0.36f, 0.84f);
    /// <summary>
    /// Clockwise from the tip. Grow follows Scale so that its 0.02 isn't scaled, and the two nearly
    /// cancel out: the tip moves from 0.1 to 0.124 and back to 0.104. Turned by 180 degrees, it is
    /// also the arrow of "drop" and "download".
    /// </summary>
    static readonly Shape arrowUp =
        Polygon(0.5f, 0.1f, 0.86f, 0.48f, 0.64f, 0.48f, 0.64f, 0.88f, 0.36f, 0.88f, 0.36f, 0.48f, 0.14f, 0.48f).Scale(0.94f).Grow(0.02f);
    /// <summary>
    /// The two diagonals of a square from 0.2 to 0.8, as wide as the strokes of the check mark, so
    /// that "close" and "confirm" look equally heavy side by side.
    /// </summary>
    static readonly Shape cross = Line(0.15f, 0.2f, 0.2f, 0.8f, 0.8f) | Line(0.15f, 0.8f, 0.2f, 0.2f, 0.8f);
    static readonly Shape check = Line(0.15f, 0.14f, 0.54f, 0.4f, 0.78f, 0.86f, 0.24f);
    /// <summary>
    /// "cube-add" scales this by 0.42 toward the upper right corner, where its center lands at
    /// (0.79, 0.21), inside the disc that is cut out of the cube there.
    /// </summary>
    static readonly Shape plus = Line(0.16f, 0.5f, 0.16f, 0.5f, 0.84f) | Line(0.16f, 0.16f, 0.5f, 0.84f, 0.5f);
    /// <summary>
    /// Must stay equal to the horizontal bar of the plus, so that the two match when shown as a
    /// pair.
    /// </summary>
    static readonly Shape minus = Line(0.16f, 0.16f, 0.5f, 0.84f, 0.5f);
    /// <summary>
    /// The corners span 0.28 to 0.84, so the box around them is off center to the right. That
    /// balances the triangle, whose mass is on the left: its centroid is at x = 0.47.
    /// </summary>
    static readonly Shape play = Polygon(0.28f, 0.16f, 0.84f, 0.5f, 0.28f, 0.84f).Grow(0.04f);
    /// <summary>
    /// Crosses out other icons. These first lose a line of width 0.26 along the same diagonal, so a
    /// gap of (0.26 - 0.11) / 2 = 0.075 remains on both sides and the slash doesn't merge with
    /// them.
    /// </summary>
    static readonly Shape slash = Line(Thick, 0.14f, 0.14f, 0.86f, 0.86f);
    /// <summary>
    /// The center is below 0.5 because a star with five tips reaches 0.44 up but only 0.44 *
    /// cos(36°) = 0.36 down. This way it spans about 0.1 to 0.9.
    /// </summary>
    static readonly Shape star = Star(0.5f, 0.54f, 5, 0.44f, 0.2f).Grow(0.025f);
    /// <summary>
    /// The shoulders are a large disc cut off at 0.9 by the box. They begin at 0.88 - 0.36 = 0.52
    /// and the head ends at 0.28 + 0.19 = 0.47, which leaves a gap of 0.05 as the neck. Many icons
    /// scale this shape, and the gap shrinks with it.
    /// </summary>
    static readonly Shape person = Disc(0.5f, 0.28f, 0.19f) | (Disc(0.5f, 0.88f, 0.36f) & Box(0.1f, 0.5f, 0.8f, 0.4f, 0.05f));
    /// <summary>
    /// A hexagon from which three lines that meet in the center are cut, which makes it look like a
    /// cube. The lines run past the outline, so that the gaps are open at the edge.
    /// </summary>
    static readonly Shape cube = Polygon(0.5f, 0.07f, 0.88f, 0.28f, 0.88f, 0.72f, 0.5f, 0.93f, 0.12f, 0.72f, 0.12f, 0.28f)
        - (Line(0.055f, 0.1f, 0.27f, 0.5f, 0.5f, 0.9f, 0.27f) | Line(0.055f, 0.5f, 0.5f, 0.5f, 0.95f));
    /// <summary>
    /// The tail begins at 0.66 and the box ends at 0.7, so they overlap and no seam shows. "chat"
    /// cuts three dots out of it, and "say" uses it as it is.
    /// </summary>
    static readonly Shape bubble = Box(0.08f, 0.14f, 0.84f, 0.56f, 0.16f) | Polygon(0.24f, 0.66f, 0.5f, 0.66f, 0.24f, 0.9f);
    /// <summary>
    /// The two discs cross at (0.5, 0.95) and form the lower tip, while the box cuts the sides and
    /// the top straight. The polygon then takes a little off the top on both sides, down to 0.14 at
    /// the corners, so that the edge rises to 0.1 in the middle.
    /// </summary>
    static readonly Shape shield = (Disc(0.14f, 0.3f, 0.74f) & Disc(0.86f, 0.3f, 0.74f) & Box(0.14f, 0.1f, 0.72f, 0.86f, 0.04f))
        - Polygon(0.1f, 0.05f, 0.9f, 0.05f, 0.9f, 0.14f, 0.5f, 0.1f, 0.1f, 0.14f);
    /// <summary>
    /// The discs overlap slightly, from 0.49 to 0.51. The side corners of the polygon are 0.207
    /// from the disc centers, just within the radius of 0.21, so the round parts run into the
    /// straight sides without a step. Keep that when moving either.
    /// </summary>
    static readonly Shape heart = Disc(0.3f, 0.36f, 0.21f) | Disc(0.7f, 0.36f, 0.21f)
        | Polygon(0.125f, 0.47f, 0.5f, 0.3f, 0.875f, 0.47f, 0.5f, 0.88f);
    /// <summary>
    /// Used for both "energy" and "team-yellow". Scaling by 0.96 makes room for the growth after
    /// it, so the bolt keeps nearly the same extent.
    /// </summary>
    static readonly Shape bolt =
        Polygon(0.58f, 0.06f, 0.2f, 0.56f, 0.46f, 0.56f, 0.4f, 0.94f, 0.8f, 0.42f, 0.53f, 0.42f).Scale(0.96f).Grow(0.015f);
    /// <summary>
    /// Method calls bind tighter than the minus, so Scale and Grow at the end of the first polygon
    /// change only the outer flame. The inner one is placed in final coordinates and its Grow makes
    /// the hole larger.
    /// </summary>
    static readonly Shape flame = Polygon(0.54f, 0.05f, 0.6f, 0.24f, 0.76f, 0.4f, 0.82f, 0.6f, 0.76f, 0.78f, 0.62f, 0.9f, 0.38f, 0.9f,
        0.24f, 0.78f, 0.18f, 0.6f,
        0.24f, 0.42f, 0.32f, 0.32f, 0.38f, 0.44f, 0.5f, 0.28f).Scale(0.94f).Grow(0.03f)
            - Polygon(0.5f, 0.52f, 0.62f, 0.68f, 0.58f, 0.82f, 0.42f, 0.82f, 0.38f, 0.68f).Grow(0.02f);
    /// <summary>
    /// The lower corners of the triangle lie just inside the disc, 0.296 from its center against a
    /// radius of 0.3, so the straight sides blend into the curve. It is "water" and also
    /// "team-blue", so a change affects both.
    /// </summary>
    static readonly Shape drop = Disc(0.5f, 0.62f, 0.3f) | Polygon(0.5f, 0.07f, 0.77f, 0.5f, 0.23f, 0.5f);
    /// <summary>
    /// The hands are one bent line that is cut out: up from the center and then toward four
    /// o'clock.
    /// </summary>
    static readonly Shape clock = Disc(0.5f, 0.5f, 0.42f) - Line(Thin, 0.5f, 0.24f, 0.5f, 0.52f, 0.68f, 0.62f);
    /// <summary>
    /// The body with a keyhole, made of a disc and a line below it. The shackle is added per icon.
    /// In "unlock" it sits 0.06 higher, its arc ends at 75 instead of 90 degrees and the right leg
    /// is missing, so the body must stay the same for both to compare well.
    /// </summary>
    static readonly Shape padlock = Box(0.18f, 0.44f, 0.64f, 0.46f, 0.08f)
        - (Disc(0.5f, 0.62f, 0.07f) | Line(0.06f, 0.5f, 0.64f, 0.5f, 0.76f));
    /// <summary>
    /// Two discs with centers 0.34 above and below the middle overlap in a lens from 0.28 to 0.72
    /// in height. The inner difference is a ring, and cutting out only that ring leaves the pupil
    /// standing.
    /// </summary>
    static readonly Shape eye = (Disc(0.5f, 0.84f, 0.56f) & Disc(0.5f, 0.16f, 0.56f))
        - (Disc(0.5f, 0.5f, 0.17f) - Disc(0.5f, 0.5f, 0.085f));
    /// <summary>
    /// One tooth at the top, repeated eight times. It reaches from 0.07 to 0.37, well into the disc
    /// that starts at 0.18, so 0.11 of it sticks out and no gap can open at its root.
    /// </summary>
    static readonly Shape gear = ((Disc(0.5f, 0.5f, 0.32f) | Box(0.41f, 0.07f, 0.18f, 0.3f, 0.03f).Around(8)) - Disc(0.5f, 0.5f, 0.14f));
    /// <summary>
    /// Stays left of 0.48, because "sound" adds waves around (0.46, 0.5) and "muted" adds a cross
    /// from 0.62 on.
    /// </summary>
    static readonly Shape speaker = Polygon(0.08f, 0.36f, 0.24f, 0.36f, 0.46f, 0.16f, 0.46f, 0.84f, 0.24f, 0.64f, 0.08f, 0.64f).Grow(0.02f);
    /// <summary>
    /// Only the four arms. The box goes from 0.46 to 0.54 and must stay centered on x = 0.5, or the
    /// turned copies would be offset against each other. Each arm ends 0.18 from the center, which
    /// leaves room for the dot that the icon adds.
    /// </summary>
    static readonly Shape crosshair = Box(0.46f, 0.08f, 0.08f, 0.24f, 0.03f).Around(4);
    /// <summary>
    /// Eyes, nose and two gaps between the teeth are cut out. The gaps run to 0.95, past the end of
    /// the jaw at 0.9, so that they are open at the bottom. "poison-proof" cuts the whole skull out
    /// of the shield, which turns the eyes into solid spots.
    /// </summary>
    static readonly Shape skull = (Disc(0.5f, 0.42f, 0.36f) | Box(0.3f, 0.6f, 0.4f, 0.3f, 0.06f))
        - (Disc(0.36f, 0.46f, 0.095f) | Disc(0.64f, 0.46f, 0.095f) | Polygon(0.5f, 0.58f, 0.55f, 0.67f, 0.45f, 0.67f)
            | Line(0.045f, 0.42f, 0.8f, 0.42f, 0.95f) | Line(0.045f, 0.58f, 0.8f, 0.58f, 0.95f));
    /// <summary>
    /// The cloth starts at 0.24, where the pole ends at 0.2 + 0.085 / 2 = 0.2425, so the two just
    /// touch. "checkpoint" cuts a check mark out of the cloth.
    /// </summary>
    static readonly Shape flag = Line(Thin, 0.2f, 0.1f, 0.2f, 0.92f)
        | Polygon(0.24f, 0.12f, 0.5f, 0.18f, 0.86f, 0.1f, 0.8f, 0.34f, 0.86f, 0.56f, 0.5f, 0.62f, 0.24f, 0.56f);
    /// <summary>
    /// The facets are cut as a horizontal line through the widest points at y = 0.4 and two lines
    /// from there to just above the lower tip.
    /// </summary>
    static readonly Shape gem = Polygon(0.28f, 0.14f, 0.72f, 0.14f, 0.93f, 0.4f, 0.5f, 0.9f, 0.07f, 0.4f)
        - (Line(0.045f, 0.07f, 0.4f, 0.93f, 0.4f) | Line(0.045f, 0.36f, 0.4f, 0.5f, 0.88f) | Line(0.045f, 0.64f, 0.4f, 0.5f, 0.88f));
    /// <summary>
    /// Cutting a disc of 0.11 out of one of 0.2 gives a ring, so the lens appears as a solid dot
    /// within a gap of 0.09.
    /// </summary>
    static readonly Shape camera = (Box(0.07f, 0.26f, 0.86f, 0.56f, 0.09f) | Box(0.34f, 0.15f, 0.32f, 0.2f, 0.05f))
        - (Disc(0.5f, 0.54f, 0.2f) - Disc(0.5f, 0.54f, 0.11f));
    /// <summary>
    /// The cut runs at a right angle to the shaft and separates the end of the pencil. The tip is
    /// added after it as a triangle of its own, with a narrow gap to the shaft.
    /// </summary>
    static readonly Shape pencil = (Polygon(0.2f, 0.66f, 0.7f, 0.16f, 0.84f, 0.3f, 0.34f, 0.8f).Grow(0.03f)
        - Line(0.045f, 0.56f, 0.24f, 0.76f, 0.44f)) | Polygon(0.15f, 0.7f, 0.3f, 0.85f, 0.09f, 0.91f);
    /// <summary>
    /// The handle ends at (0.5, 0.5), 0.255 from the center of the bristles with their radius of
    /// 0.18, so the two parts stay apart. The polygon draws the bristles out to a point.
    /// </summary>
    static readonly Shape brush = Line(0.12f, 0.84f, 0.14f, 0.5f, 0.5f)
        | (Disc(0.32f, 0.68f, 0.18f) | Polygon(0.16f, 0.62f, 0.34f, 0.84f, 0.08f, 0.92f));
    /// <summary>
    /// 280 degrees of a ring with the gap at the top. Its center is exactly the center of the
    /// image, so it doesn't wobble when the image is rotated.
    /// </summary>
    static readonly Shape spinner = Arc(0.5f, 0.5f, 0.33f, 0.12f, 50, 330);
    /// <summary>
    /// The arc ends at 310 degrees, near (0.25, 0.29), where the base of the arrowhead lies. The
    /// head points on clockwise. "rotate" uses it like this and "restart" uses the mirror image, so
    /// moving the end of the arc means moving the head too.
    /// </summary>
    static readonly Shape turn = Arc(0.5f, 0.5f, 0.33f, 0.12f, 45, 310) | Polygon(0.11f, 0.11f, 0.49f, 0.07f, 0.43f, 0.43f).Grow(0.01f);
    /// <summary>
    /// The screen and the button are holes. The frame is 0.08 wide at the sides and 0.2 high at the
    /// bottom, where the button has its place.
    /// </summary>
    static readonly Shape phone = Box(0.26f, 0.06f, 0.48f, 0.88f, 0.08f) - (Box(0.34f, 0.18f, 0.32f, 0.56f) | Disc(0.5f, 0.84f, 0.045f));
    /// <summary>
    /// The handle and the rail are one line. The basket touches its slanted part on the left, while
    /// gaps of about 0.05 separate the basket from the rail and the rail from the wheels.
    /// </summary>
    static readonly Shape cart = Line(Thin, 0.08f, 0.16f, 0.22f, 0.16f, 0.34f, 0.66f, 0.78f, 0.66f)
        | Polygon(0.27f, 0.28f, 0.9f, 0.28f, 0.8f, 0.56f, 0.34f, 0.56f).Grow(0.01f)
        | Disc(0.4f, 0.83f, 0.075f) | Disc(0.72f, 0.83f, 0.075f);
    /// <summary>
    /// The box cuts the oval down to its lower half, which continues the straight rim above without
    /// a step because both are 0.44 wide. The handles are rings without the part behind the cup, as
    /// it would otherwise show below the bowl. The stem overlaps the bowl and the foot.
    /// </summary>
    static readonly Shape cup = Box(0.28f, 0.1f, 0.44f, 0.2f) | (Oval(0.5f, 0.3f, 0.44f, 0.62f) & Box(0.2f, 0.28f, 0.6f, 0.4f))
        | Box(0.45f, 0.56f, 0.1f, 0.24f) | Box(0.28f, 0.78f, 0.44f, 0.13f, 0.03f)
        | (Disc(0.25f, 0.28f, 0.15f).Outline(0.07f) - Box(0.28f, 0, 0.44f, 0.7f))
            | (Disc(0.75f, 0.28f, 0.15f).Outline(0.07f) - Box(0.28f, 0, 0.44f, 0.7f));
    /// <summary>
    /// The crown ends at 0.7 + 0.015 and the band starts at 0.77, so a gap of about 0.055 separates
    /// them.
    /// </summary>
    static readonly Shape crown =
        Polygon(0.08f, 0.26f, 0.3f, 0.46f, 0.5f, 0.14f, 0.7f, 0.46f, 0.92f, 0.26f, 0.82f, 0.7f, 0.18f, 0.7f).Grow(0.015f)
        | Box(0.18f, 0.77f, 0.64f, 0.11f, 0.03f);
    /// <summary>
    /// One sword with the tip at the upper right. "kills" crosses it with its mirror image: it
    /// first cuts the mirrored sword, grown by 0.04, out of this one and then adds it in normal
    /// size, so a gap shows which one is in front.
    /// </summary>
    static readonly Shape blade = Polygon(0.8f, 0.08f, 0.92f, 0.08f, 0.92f, 0.2f, 0.37f, 0.75f, 0.25f, 0.63f)
        | Line(0.08f, 0.16f, 0.62f, 0.38f, 0.84f) | Line(0.11f, 0.26f, 0.74f, 0.13f, 0.87f);
    /// <summary>
    /// The order matters: the slot and a disc of 0.14 are cut first and the lock of 0.085 is added
    /// last, as it would otherwise be cut away too. The gap around it is 0.14 - 0.085 = 0.055, as
    /// wide as the slot.
    /// </summary>
    static readonly Shape chest = ((Box(0.08f, 0.18f, 0.84f, 0.66f, 0.1f) - Box(0, 0.43f, 1, 0.055f)) - Disc(0.5f, 0.5f, 0.14f))
        | Disc(0.5f, 0.5f, 0.085f);
    /// <summary>
    /// The ring and the star are joined first and then cut out together, so the edge and the area
    /// between them stay solid.
    /// </summary>
    static readonly Shape coin = Disc(0.5f, 0.5f, 0.42f) - (Disc(0.5f, 0.5f, 0.33f).Outline(0.05f) | Star(0.5f, 0.52f, 5, 0.21f, 0.09f));
    /// <summary>
    /// The lines separate the two buttons from each other and from the body. The vertical one
    /// starts at 0.05, above the upper edge at 0.07, to cut through it. "mouse-right" repeats the
    /// numbers of the box, so change both together.
    /// </summary>
    static readonly Shape mouse = (Box(0.26f, 0.07f, 0.48f, 0.86f, 0.24f)
        - (Line(0.05f, 0.26f, 0.42f, 0.74f, 0.42f) | Line(0.05f, 0.5f, 0.05f, 0.5f, 0.42f)));
    /// <summary>
    /// Two lines enter on the left and one leaves on the right. They end 0.02 inside the box, so
    /// that they are joined to it.
    /// </summary>
    static readonly Shape gate = Box(0.28f, 0.2f, 0.44f, 0.6f, 0.08f) | Line(Thin, 0.06f, 0.34f, 0.3f, 0.34f)
        | Line(Thin, 0.06f, 0.66f, 0.3f, 0.66f) | Line(Thin, 0.7f, 0.5f, 0.94f, 0.5f);
    /// <summary>
    /// The trigger guard is a ring of which the box keeps only the part below 0.44, where it hangs
    /// from the barrel. Used by "weapon", "pickups", "holster" and "unarmed".
    /// </summary>
    static readonly Shape gun = Box(0.08f, 0.26f, 0.84f, 0.2f, 0.04f)
        | Polygon(0.14f, 0.42f, 0.4f, 0.42f, 0.32f, 0.82f, 0.1f, 0.82f).Grow(0.01f)
        | (Disc(0.46f, 0.5f, 0.12f).Outline(0.055f) & Box(0.3f, 0.44f, 0.4f, 0.3f));

    /// <summary>
    /// Must stay below the shapes, because static fields are initialized from top to bottom and one
    /// declared later would still be unset here. The minus binds tighter than &amp; and |, so a | b
    /// - c cuts c out of b alone; parentheses are needed to cut it out of both. A key is the name
    /// of the file, and writing one twice replaces the earlier shape without an error.
    /// </summary>
    static readonly Dictionary<string, Shape> drawings = new()
    {
        // Navigation
        ["arrow-up"] = arrowUp,
        ["next"] = right,
        ["down"] = right.Turn(90),
        ["previous"] = right.Turn(180),
        ["up"] = right.Turn(270),
        ["back"] = Polygon(0.08f, 0.4f, 0.4f, 0.12f, 0.4f, 0.68f).Grow(0.02f) | Line(0.13f, 0.36f, 0.4f, 0.66f, 0.4f)
            | Arc(0.66f, 0.61f, 0.21f, 0.13f, 0, 180) | Line(0.13f, 0.66f, 0.82f, 0.4f, 0.82f),
        ["close"] = cross,
        ["confirm"] = check,
        ["plus"] = plus,
        ["minus"] = minus,
        ["menu"] = Line(0.13f, 0.14f, 0.24f, 0.86f, 0.24f) | Line(0.13f, 0.14f, 0.5f, 0.86f, 0.5f)
            | Line(0.13f, 0.14f, 0.76f, 0.86f, 0.76f),
        ["more"] = Disc(0.18f, 0.5f, 0.1f) | Disc(0.5f, 0.5f, 0.1f) | Disc(0.82f, 0.5f, 0.1f),
        ["home"] = (Polygon(0.5f, 0.1f, 0.94f, 0.5f, 0.06f, 0.5f).Grow(0.015f) | Box(0.2f, 0.46f, 0.6f, 0.42f, 0.03f))
            - Box(0.41f, 0.6f, 0.18f, 0.3f),
        ["settings"] = gear,
        ["search"] = Disc(0.42f, 0.42f, 0.26f).Outline(0.11f) | Line(0.15f, 0.65f, 0.65f, 0.85f, 0.85f),
        ["help"] = Arc(0.5f, 0.34f, 0.2f, 0.13f, -85, 120) | Line(0.13f, 0.62f, 0.47f, 0.5f, 0.56f, 0.5f, 0.64f)
            | Disc(0.5f, 0.86f, 0.085f),
        ["info"] = Disc(0.5f, 0.5f, 0.42f) - (Disc(0.5f, 0.28f, 0.07f) | Line(0.12f, 0.5f, 0.47f, 0.5f, 0.72f)),
        ["warning"] = Polygon(0.5f, 0.12f, 0.9f, 0.84f, 0.1f, 0.84f).Grow(0.05f)
            - (Line(0.1f, 0.5f, 0.36f, 0.5f, 0.58f) | Disc(0.5f, 0.74f, 0.06f)),
        ["exit"] = (Box(0.1f, 0.1f, 0.5f, 0.8f, 0.06f) - Box(0.22f, 0.22f, 0.5f, 0.56f)) | Line(0.12f, 0.4f, 0.5f, 0.72f, 0.5f)
            | Polygon(0.68f, 0.3f, 0.92f, 0.5f, 0.68f, 0.7f).Grow(0.015f),
        ["spinner"] = spinner,
        ["fullscreen"] = Line(0.1f, 0.14f, 0.38f, 0.14f, 0.14f, 0.38f, 0.14f).Around(4),
        ["lock"] = padlock | Arc(0.5f, 0.34f, 0.2f, 0.1f, -90, 90) | Line(0.1f, 0.3f, 0.34f, 0.3f, 0.46f)
            | Line(0.1f, 0.7f, 0.34f, 0.7f, 0.46f),
        ["unlock"] = padlock | Arc(0.5f, 0.28f, 0.2f, 0.1f, -90, 75) | Line(0.1f, 0.3f, 0.28f, 0.3f, 0.46f),

        // Playing
        ["play"] = play,
        ["pause"] = Box(0.2f, 0.16f, 0.22f, 0.68f, 0.05f) | Box(0.58f, 0.16f, 0.22f, 0.68f, 0.05f),
        ["stop"] = Box(0.18f, 0.18f, 0.64f, 0.64f, 0.07f),
        ["film"] = Box(0.07f, 0.18f, 0.86f, 0.64f, 0.1f) - Polygon(0.41f, 0.35f, 0.66f, 0.5f, 0.41f, 0.65f).Grow(0.02f),
        ["restart"] = turn.Flip(),
        ["health"] = heart,
        ["shield"] = shield,
        ["oxygen"] = (Disc(0.42f, 0.56f, 0.34f) - Arc(0.42f, 0.56f, 0.21f, 0.06f, -90, -10)) | Disc(0.82f, 0.24f, 0.11f),
        ["energy"] = bolt,
        ["fire"] = flame,
        ["water"] = drop,
        ["poison"] = skull,
        ["poison-proof"] = shield - skull.Scale(0.62f, 0.5f, 0.44f),
        ["frozen"] = (Line(0.07f, 0.5f, 0.5f, 0.5f, 0.08f) | Line(0.06f, 0.37f, 0.14f, 0.5f, 0.27f, 0.63f, 0.14f)).Around(6),
        ["time"] = clock,
        ["star"] = star,
        ["flag"] = flag,
        ["checkpoint"] = flag - Line(0.08f, 0.38f, 0.36f, 0.5f, 0.46f, 0.7f, 0.26f),
        ["goal"] = Line(Thin, 0.16f, 0.1f, 0.16f, 0.92f)
            | (Box(0.2f, 0.12f, 0.7f, 0.48f)
            - (Box(0.375f, 0.12f, 0.175f, 0.16f) | Box(0.725f, 0.12f, 0.175f, 0.16f) | Box(0.2f, 0.28f, 0.175f, 0.16f)
            | Box(0.55f, 0.28f, 0.175f, 0.16f) | Box(0.375f, 0.44f, 0.175f, 0.16f) | Box(0.725f, 0.44f, 0.175f, 0.16f)))
                | Box(0.2f, 0.12f, 0.7f, 0.48f).Outline(0.035f),
        ["trophy"] = cup,
        ["crown"] = crown,
        ["kills"] = (blade - blade.Flip().Grow(0.04f)) | blade.Flip(),
        ["death"] = skull,
        ["oculus"] = (Disc(0.5f, 0.46f, 0.38f)
            | Polygon(0.12f, 0.46f, 0.88f, 0.46f, 0.88f, 0.92f, 0.69f, 0.8f, 0.5f, 0.92f, 0.31f, 0.8f, 0.12f, 0.92f))
            - (Disc(0.5f, 0.46f, 0.2f) - Disc(0.5f, 0.46f, 0.1f)),
        ["coin"] = coin,
        ["crystal"] = gem,
        ["chest"] = chest,
        ["gold"] = Polygon(0.3f, 0.16f, 0.7f, 0.16f, 0.77f, 0.42f, 0.23f, 0.42f).Grow(0.01f)
            | Polygon(0.12f, 0.54f, 0.42f, 0.54f, 0.48f, 0.84f, 0.05f, 0.84f).Grow(0.01f)
                | Polygon(0.58f, 0.54f, 0.88f, 0.54f, 0.95f, 0.84f, 0.52f, 0.84f).Grow(0.01f),
        ["gift"] = ((Box(0.14f, 0.46f, 0.72f, 0.46f, 0.04f) | Box(0.08f, 0.28f, 0.84f, 0.2f, 0.03f)) - Box(0.455f, 0.2f, 0.09f, 0.8f))
            | Oval(0.35f, 0.17f, 0.26f, 0.16f).Outline(0.065f) | Oval(0.65f, 0.17f, 0.26f, 0.16f).Outline(0.065f),
        ["experience"] = Polygon(0.5f, 0.08f, 0.86f, 0.42f, 0.64f, 0.42f, 0.5f, 0.3f, 0.36f, 0.42f, 0.14f, 0.42f)
            | Polygon(0.5f, 0.36f, 0.86f, 0.7f, 0.64f, 0.7f, 0.5f, 0.58f, 0.36f, 0.7f, 0.14f, 0.7f)
            | Polygon(0.5f, 0.64f, 0.78f, 0.92f, 0.22f, 0.92f),
        ["tier"] = Polygon(0.5f, 0.06f, 0.88f, 0.27f, 0.88f, 0.73f, 0.5f, 0.94f, 0.12f, 0.73f, 0.12f, 0.27f)
            - Star(0.5f, 0.52f, 5, 0.24f, 0.105f),
        ["level"] = Star(0.5f, 0.5f, 12, 0.44f, 0.35f).Grow(0.02f) - Line(0.11f, 0.34f, 0.56f, 0.5f, 0.4f, 0.66f, 0.56f),
        ["bomb"] = (Disc(0.44f, 0.6f, 0.32f) - Arc(0.44f, 0.6f, 0.2f, 0.06f, -90, -20)) | Line(0.1f, 0.62f, 0.38f, 0.74f, 0.26f)
            | Star(0.8f, 0.18f, 6, 0.16f, 0.07f),
        ["target"] = Disc(0.5f, 0.5f, 0.38f).Outline(0.09f) | Disc(0.5f, 0.5f, 0.2f).Outline(0.08f) | Disc(0.5f, 0.5f, 0.06f),
        ["ammo"] = Box(0.12f, 0.36f, 0.2f, 0.52f, 0.02f) | Disc(0.22f, 0.34f, 0.1f) | Box(0.4f, 0.36f, 0.2f, 0.52f, 0.02f)
            | Disc(0.5f, 0.34f, 0.1f) | Box(0.68f, 0.36f, 0.2f, 0.52f, 0.02f) | Disc(0.78f, 0.34f, 0.1f),
        ["weapon"] = gun,
        ["holster"] = gun.Scale(0.7f, 0.5f, 0.1f) | Line(Thick, 0.2f, 0.72f, 0.2f, 0.88f, 0.8f, 0.88f, 0.8f, 0.72f),
        ["drop"] = arrowUp.Turn(180).Scale(0.75f, 0.5f, 0.05f) | Line(0.12f, 0.16f, 0.88f, 0.84f, 0.88f),
        ["point"] = (Box(0.1f, 0.28f, 0.5f, 0.52f, 0.14f)
            - (Line(0.045f, 0.42f, 0.5f, 0.7f, 0.5f) | Line(0.045f, 0.42f, 0.65f, 0.7f, 0.65f)))
            | Line(0.15f, 0.4f, 0.36f, 0.86f, 0.36f) | Line(0.12f, 0.24f, 0.34f, 0.44f, 0.16f),
        ["use"] = Box(0.27f, 0.42f, 0.5f, 0.46f, 0.14f) | Line(0.12f, 0.33f, 0.24f, 0.33f, 0.6f) | Line(0.12f, 0.46f, 0.13f, 0.46f, 0.6f)
            | Line(0.12f, 0.59f, 0.17f, 0.59f, 0.6f) | Line(0.12f, 0.71f, 0.27f, 0.71f, 0.6f) | Line(0.13f, 0.15f, 0.52f, 0.34f, 0.74f),
        ["jump"] = person.Scale(0.62f, 0.5f, 0.06f) | Line(Thick, 0.28f, 0.9f, 0.5f, 0.72f, 0.72f, 0.9f),
        ["run"] = Disc(0.64f, 0.16f, 0.1f) | Line(0.13f, 0.56f, 0.34f, 0.46f, 0.58f)
            | Line(0.1f, 0.28f, 0.44f, 0.38f, 0.3f, 0.56f, 0.32f, 0.68f, 0.46f, 0.84f, 0.42f)
            | Line(0.11f, 0.46f, 0.58f, 0.64f, 0.7f, 0.6f, 0.92f) | Line(0.11f, 0.46f, 0.58f, 0.36f, 0.76f, 0.14f, 0.76f),
        ["ghost"] = (Disc(0.5f, 0.42f, 0.34f)
            | Polygon(0.16f, 0.42f, 0.84f, 0.42f, 0.84f, 0.92f, 0.67f, 0.8f, 0.5f, 0.92f, 0.33f, 0.8f, 0.16f, 0.92f))
            - (Disc(0.38f, 0.42f, 0.075f) | Disc(0.62f, 0.42f, 0.075f)),
        ["vehicle"] = (Disc(0.5f, 0.5f, 0.42f).Outline(0.08f) | Disc(0.5f, 0.5f, 0.1f) | Line(0.07f, 0.5f, 0.5f, 0.5f, 0.12f).Around(6)),
        ["jetpack"] = Box(0.16f, 0.1f, 0.27f, 0.52f, 0.12f) | Box(0.57f, 0.1f, 0.27f, 0.52f, 0.12f) | Box(0.4f, 0.26f, 0.2f, 0.14f)
            | Polygon(0.2f, 0.68f, 0.39f, 0.68f, 0.295f, 0.94f) | Polygon(0.61f, 0.68f, 0.8f, 0.68f, 0.705f, 0.94f),

        // Aiming
        ["crosshair"] = crosshair | Disc(0.5f, 0.5f, 0.045f),
        ["crosshair-ring"] = Disc(0.5f, 0.5f, 0.3f).Outline(0.06f) | Disc(0.5f, 0.5f, 0.05f),
        ["hit-marker"] = Line(0.07f, 0.16f, 0.16f, 0.34f, 0.34f).Around(4),
        ["damage-direction"] = Arc(0.5f, 0.98f, 0.62f, 0.17f, -36, 36) | Polygon(0.5f, 0.1f, 0.66f, 0.34f, 0.34f, 0.34f),
        ["marker"] = Polygon(0.14f, 0.24f, 0.86f, 0.24f, 0.5f, 0.82f).Grow(0.03f),

        // People
        ["player"] = person,
        ["players"] = person.Scale(0.72f, 0.98f, 0.3f) - person.Scale(0.86f, 0.1f, 0.95f).Grow(0.05f) | person.Scale(0.86f, 0.1f, 0.95f),
        ["friend-add"] = person.Scale(0.82f, 0.1f, 0.9f) | Line(0.1f, 0.82f, 0.12f, 0.82f, 0.42f) | Line(0.1f, 0.67f, 0.27f, 0.97f, 0.27f),
        ["friend-remove"] = person.Scale(0.82f, 0.1f, 0.9f) | Line(0.1f, 0.67f, 0.27f, 0.97f, 0.27f),
        ["friend"] = person.Scale(0.82f, 0.1f, 0.9f) | heart.Scale(0.42f, 1.0f, 0.1f),
        ["team"] = shield - star.Scale(0.5f, 0.5f, 0.45f),
        ["chat"] = bubble - (Disc(0.3f, 0.42f, 0.06f) | Disc(0.5f, 0.42f, 0.06f) | Disc(0.7f, 0.42f, 0.06f)),
        ["say"] = bubble,
        ["send"] = Polygon(0.08f, 0.12f, 0.94f, 0.5f, 0.08f, 0.88f, 0.22f, 0.5f) - Line(0.06f, 0.22f, 0.5f, 0.62f, 0.5f),
        ["ban"] = Disc(0.5f, 0.5f, 0.36f).Outline(0.11f) | Line(0.11f, 0.26f, 0.26f, 0.74f, 0.74f),
        ["report"] =
            (Polygon(0.32f, 0.08f, 0.68f, 0.08f, 0.92f, 0.32f, 0.92f, 0.68f, 0.68f, 0.92f, 0.32f, 0.92f, 0.08f, 0.68f, 0.08f, 0.32f))
            - (Line(0.12f, 0.5f, 0.26f, 0.5f, 0.54f) | Disc(0.5f, 0.73f, 0.07f)),
        ["like"] = Box(0.08f, 0.44f, 0.18f, 0.44f, 0.03f)
           
            | Polygon(0.33f, 0.46f, 0.5f, 0.1f, 0.6f, 0.14f, 0.6f, 0.38f, 0.88f, 0.38f, 0.82f, 0.86f, 0.33f, 0.86f)
                .Scale(0.95f).Grow(0.03f),
        ["phone"] = phone,
        ["desktop"] = (Box(0.06f, 0.14f, 0.88f, 0.58f, 0.06f) - Box(0.15f, 0.23f, 0.7f, 0.4f)) | Box(0.42f, 0.7f, 0.16f, 0.14f)
            | Box(0.28f, 0.81f, 0.44f, 0.09f, 0.03f),

        // Each team has its own icon, so that color isn't the only difference
        ["team-blue"] = drop,
        ["team-red"] = Polygon(0.5f, 0.08f, 0.92f, 0.84f, 0.08f, 0.84f).Grow(0.02f),
        ["team-green"] = (Disc(0.2f, 0.2f, 0.7f) & Disc(0.8f, 0.8f, 0.7f)) - Line(0.06f, 0.3f, 0.7f, 0.66f, 0.34f),
        ["team-yellow"] = bolt,

        // Sound and images
        ["sound"] = speaker | Arc(0.46f, 0.5f, 0.2f, Thin, 50, 130) | Arc(0.46f, 0.5f, 0.38f, Thin, 50, 130),
        ["muted"] = speaker | Line(0.1f, 0.62f, 0.36f, 0.9f, 0.64f) | Line(0.1f, 0.9f, 0.36f, 0.62f, 0.64f),
        ["music"] = Oval(0.26f, 0.78f, 0.3f, 0.23f) | Oval(0.74f, 0.7f, 0.3f, 0.23f)
            | Line(Thin, 0.365f, 0.76f, 0.365f, 0.2f, 0.845f, 0.12f, 0.845f, 0.7f) | Line(0.12f, 0.37f, 0.24f, 0.84f, 0.16f),
        ["camera"] = camera,
        ["picture"] = (Box(0.07f, 0.15f, 0.86f, 0.7f, 0.08f) - Box(0.15f, 0.23f, 0.7f, 0.54f, 0.03f))
            | Polygon(0.2f, 0.72f, 0.4f, 0.44f, 0.54f, 0.6f, 0.64f, 0.5f, 0.8f, 0.72f) | Disc(0.66f, 0.35f, 0.06f),
        ["eye"] = eye,

        // Building
        ["cube"] = cube,
        ["cube-add"] = cube.Scale(0.8f, 0.02f, 0.98f) - Disc(0.8f, 0.2f, 0.26f) | plus.Scale(0.42f, 1, 0),
        ["cubes"] = cube.Scale(0.52f, 0.5f, 0.02f) | cube.Scale(0.52f, 0.0f, 0.96f) | cube.Scale(0.52f, 1, 0.96f),
        ["edit"] = pencil,
        ["paint"] = brush,
        ["erase"] = (Polygon(0.36f, 0.18f, 0.62f, 0.18f, 0.9f, 0.5f, 0.6f, 0.82f, 0.34f, 0.82f, 0.1f, 0.56f).Scale(0.94f).Grow(0.02f)
            - Line(0.05f, 0.28f, 0.26f, 0.72f, 0.74f)) | Line(0.07f, 0.5f, 0.86f, 0.92f, 0.86f),
        ["spray"] = Box(0.34f, 0.36f, 0.42f, 0.56f, 0.08f) | Box(0.44f, 0.16f, 0.22f, 0.16f, 0.04f) | Disc(0.3f, 0.16f, 0.05f)
            | Disc(0.14f, 0.08f, 0.05f) | Disc(0.14f, 0.25f, 0.05f),
        ["delete"] = (Polygon(0.2f, 0.32f, 0.8f, 0.32f, 0.74f, 0.92f, 0.26f, 0.92f)
            - (Line(0.055f, 0.4f, 0.44f, 0.42f, 0.8f) | Line(0.055f, 0.6f, 0.44f, 0.58f, 0.8f))) | Line(Thin, 0.16f, 0.23f, 0.84f, 0.23f)
            | Line(Thin, 0.4f, 0.12f, 0.6f, 0.12f),
        ["clone"] = (Box(0.08f, 0.08f, 0.58f, 0.58f, 0.08f) - Box(0.28f, 0.28f, 0.7f, 0.7f, 0.08f))
            | Box(0.34f, 0.34f, 0.58f, 0.58f, 0.08f),
        ["undo"] = Polygon(0.06f, 0.38f, 0.38f, 0.12f, 0.38f, 0.64f).Grow(0.015f) | Line(0.12f, 0.34f, 0.38f, 0.6f, 0.38f)
            | Arc(0.6f, 0.62f, 0.24f, 0.12f, 0, 150),
        ["move"] = Line(0.09f, 0.5f, 0.5f, 0.5f, 0.2f).Around(4) | Polygon(0.5f, 0.04f, 0.66f, 0.24f, 0.34f, 0.24f).Around(4),
        ["move-vertical"] = Line(0.11f, 0.5f, 0.24f, 0.5f, 0.76f) | Polygon(0.5f, 0.04f, 0.72f, 0.32f, 0.28f, 0.32f).Around(2),
        ["rotate"] = turn,
        ["scale"] = Line(0.1f, 0.26f, 0.74f, 0.74f, 0.26f) | Polygon(0.56f, 0.1f, 0.9f, 0.1f, 0.9f, 0.44f)
            | Polygon(0.44f, 0.9f, 0.1f, 0.9f, 0.1f, 0.56f),
        ["grid"] = Box(0.1f, 0.1f, 0.8f, 0.8f, 0.05f)
            - (Box(0.18f, 0.18f, 0.18f, 0.18f) | Box(0.41f, 0.18f, 0.18f, 0.18f) | Box(0.64f, 0.18f, 0.18f, 0.18f)
            | Box(0.18f, 0.41f, 0.18f, 0.18f) | Box(0.41f, 0.41f, 0.18f, 0.18f)
            | Box(0.64f, 0.41f, 0.18f, 0.18f) | Box(0.18f, 0.64f, 0.18f, 0.18f) | Box(0.41f, 0.64f, 0.18f, 0.18f)
                | Box(0.64f, 0.64f, 0.18f, 0.18f)),
        ["snap"] = (Arc(0.5f, 0.46f, 0.28f, 0.2f, -90, 90) | Box(0.12f, 0.46f, 0.2f, 0.42f) | Box(0.68f, 0.46f, 0.2f, 0.42f)).Turn(180)
            - (Box(0, 0.27f, 1, 0.05f)),
        ["terrain"] = Polygon(0.04f, 0.84f, 0.36f, 0.26f, 0.56f, 0.6f, 0.68f, 0.42f, 0.96f, 0.84f).Grow(0.02f),
        ["select"] = Polygon(0.22f, 0.08f, 0.8f, 0.58f, 0.53f, 0.61f, 0.67f, 0.87f, 0.53f, 0.93f, 0.4f, 0.66f, 0.22f, 0.83f).Grow(0.01f),
        ["upload"] = arrowUp.Scale(0.78f, 0.5f, 0.04f) | Line(Thick, 0.12f, 0.68f, 0.12f, 0.88f, 0.88f, 0.88f, 0.88f, 0.68f),
        ["download"] = arrowUp.Turn(180).Scale(0.74f, 0.5f, 0.04f) | Line(Thick, 0.12f, 0.68f, 0.12f, 0.88f, 0.88f, 0.88f, 0.88f, 0.68f),
        ["save"] = (Polygon(0.1f, 0.1f, 0.72f, 0.1f, 0.9f, 0.28f, 0.9f, 0.9f, 0.1f, 0.9f))
            - (Box(0.28f, 0, 0.36f, 0.32f) | Box(0.26f, 0.52f, 0.48f, 0.5f)),
        ["link"] = (Box(0.06f, 0.35f, 0.48f, 0.3f, 0.15f).Outline(0.1f) | Box(0.46f, 0.35f, 0.48f, 0.3f, 0.15f).Outline(0.1f)).Turn(-45),

        // Skills
        ["gills"] = ((Disc(0.44f, 0.84f, 0.48f) & Disc(0.44f, 0.16f, 0.48f)) | Polygon(0.7f, 0.5f, 0.94f, 0.24f, 0.94f, 0.76f).Grow(0.01f))
            - (Disc(0.25f, 0.46f, 0.05f) | Arc(0.28f, 0.5f, 0.16f, 0.05f, 45, 135)),
        ["endless-ammo"] = Disc(0.28f, 0.5f, 0.17f).Outline(0.11f) | Disc(0.72f, 0.5f, 0.17f).Outline(0.11f)
            | Line(0.11f, 0.42f, 0.4f, 0.58f, 0.6f),
        ["unarmed"] = (gun - Line(0.26f, 0.1f, 0.1f, 0.9f, 0.9f)) | slash,
        ["no-pills"] = ((Box(0.08f, 0.32f, 0.84f, 0.36f, 0.18f) - Box(0.47f, 0.3f, 0.06f, 0.4f)).Turn(-45)
            - Line(0.26f, 0.1f, 0.1f, 0.9f, 0.9f)) | slash,
        ["double-jump"] = person.Scale(0.5f, 0.5f, 0.04f) | Line(Thick, 0.28f, 0.74f, 0.5f, 0.58f, 0.72f, 0.74f)
            | Line(Thick, 0.28f, 0.94f, 0.5f, 0.78f, 0.72f, 0.94f),
        ["feather-fall"] = (Disc(0.5f, 0.46f, 0.4f) & Box(0.05f, 0.04f, 0.9f, 0.36f)) | Line(0.05f, 0.13f, 0.4f, 0.5f, 0.74f, 0.87f, 0.4f)
            | Line(0.05f, 0.5f, 0.4f, 0.5f, 0.74f)
            | Disc(0.5f, 0.8f, 0.12f),
        ["wall-jump"] = Box(0.08f, 0.08f, 0.16f, 0.84f, 0.03f) | Line(Thick, 0.84f, 0.86f, 0.36f, 0.6f, 0.78f, 0.26f)
            | Polygon(0.6f, 0.24f, 0.9f, 0.08f, 0.92f, 0.42f).Grow(0.01f),
        ["slippery"] = Polygon(0.3f, 0.14f, 0.52f, 0.14f, 0.54f, 0.38f, 0.86f, 0.48f, 0.9f, 0.62f, 0.3f, 0.62f).Grow(0.03f)
            | Line(Thin, 0.08f, 0.8f, 0.92f, 0.8f) | Line(Thin, 0.28f, 0.94f, 0.7f, 0.94f),

        // Inventory and shop
        ["inventory"] = (Box(0.12f, 0.3f, 0.76f, 0.6f, 0.12f) - (Box(0.12f, 0.52f, 0.76f, 0.05f) | Box(0.42f, 0.47f, 0.16f, 0.15f, 0.02f)))
            | Arc(0.5f, 0.32f, 0.17f, Thin, -90, 90) | Box(0.46f, 0.51f, 0.08f, 0.07f),
        ["shop"] = cart,
        ["pickups"] = gun,
        ["logic"] = gate,
        ["materials"] = Box(0.1f, 0.1f, 0.36f, 0.36f, 0.06f) | Box(0.54f, 0.1f, 0.36f, 0.36f, 0.06f) | Box(0.1f, 0.54f, 0.36f, 0.36f, 0.06f)
            | Box(0.54f, 0.54f, 0.36f, 0.36f, 0.06f).Outline(0.07f),
        ["price"] = Polygon(0.1f, 0.1f, 0.52f, 0.1f, 0.92f, 0.52f, 0.52f, 0.92f, 0.1f, 0.52f).Scale(0.95f).Grow(0.02f)
            - Disc(0.27f, 0.27f, 0.075f),
        ["new"] = Star(0.5f, 0.5f, 8, 0.44f, 0.3f).Grow(0.02f),
        ["accessories"] = Box(0.28f, 0.2f, 0.44f, 0.46f, 0.08f) - Box(0.2f, 0.5f, 0.6f, 0.06f) | Oval(0.5f, 0.72f, 0.88f, 0.2f),
        ["accessory-back"] =
            (Polygon(0.46f, 0.34f, 0.46f, 0.74f, 0.3f, 0.66f, 0.27f, 0.78f, 0.16f, 0.6f, 0.06f, 0.16f).Grow(0.015f)).Mirrored(),
        ["accessory-particles"] = Star(0.36f, 0.42f, 4, 0.32f, 0.09f) | Star(0.76f, 0.74f, 4, 0.2f, 0.06f)
            | Star(0.78f, 0.22f, 4, 0.14f, 0.045f),
        ["body"] = Box(0.36f, 0.06f, 0.28f, 0.24f, 0.04f) | Box(0.32f, 0.34f, 0.36f, 0.32f, 0.03f) | Box(0.16f, 0.34f, 0.12f, 0.3f, 0.03f)
            | Box(0.72f, 0.34f, 0.12f, 0.3f, 0.03f) | Box(0.32f, 0.7f, 0.16f, 0.24f, 0.03f) | Box(0.52f, 0.7f, 0.16f, 0.24f, 0.03f),
        ["booster"] = (Polygon(0.5f, 0.05f, 0.68f, 0.3f, 0.68f, 0.66f, 0.32f, 0.66f, 0.32f, 0.3f).Scale(0.96f).Grow(0.015f)
            - Disc(0.5f, 0.36f, 0.085f)) | Polygon(0.27f, 0.48f, 0.27f, 0.76f, 0.12f, 0.78f)
            | Polygon(0.73f, 0.48f, 0.73f, 0.76f, 0.88f, 0.78f) | Polygon(0.39f, 0.74f, 0.61f, 0.74f, 0.5f, 0.95f),
        ["earnings"] = Box(0.1f, 0.56f, 0.2f, 0.34f, 0.03f) | Box(0.4f, 0.36f, 0.2f, 0.54f, 0.03f) | Box(0.7f, 0.12f, 0.2f, 0.78f, 0.03f),

        // Sky and weather
        ["sun"] = Disc(0.5f, 0.5f, 0.21f) | Line(Thin, 0.5f, 0.09f, 0.5f, 0.17f).Around(8),
        ["themes"] = (Box(0.07f, 0.14f, 0.86f, 0.72f, 0.08f)
            - (Disc(0.68f, 0.36f, 0.1f) | Polygon(0.14f, 0.78f, 0.38f, 0.42f, 0.54f, 0.66f, 0.64f, 0.54f, 0.84f, 0.78f))),
        ["fog"] = Line(Thin, 0.16f, 0.24f, 0.72f, 0.24f) | Line(Thin, 0.3f, 0.42f, 0.9f, 0.42f) | Line(Thin, 0.1f, 0.6f, 0.68f, 0.6f)
            | Line(Thin, 0.28f, 0.78f, 0.8f, 0.78f),

        // Keys and mouse buttons in hints
        ["mouse"] = mouse,
        ["mouse-right"] = Box(0.26f, 0.07f, 0.48f, 0.86f, 0.24f).Outline(0.085f) | (Box(0.26f, 0.07f, 0.48f, 0.86f, 0.24f)
            & Box(0.52f, 0.07f, 0.24f, 0.36f)),
        ["key"] = Box(0.11f, 0.11f, 0.78f, 0.78f, 0.14f).Outline(0.08f) | Line(0.06f, 0.28f, 0.76f, 0.72f, 0.76f),
        ["movement-keys"] = Box(0.36f, 0.16f, 0.28f, 0.28f, 0.05f) | Box(0.04f, 0.5f, 0.28f, 0.28f, 0.05f)
            | Box(0.36f, 0.5f, 0.28f, 0.28f, 0.05f) | Box(0.68f, 0.5f, 0.28f, 0.28f, 0.05f),
    };

    /// <summary>
    /// Writes the icons one after another. No key contains a slash, so the images all land directly
    /// in the folder, and renaming a key leaves the image with the old name behind.
    /// </summary>
    public static void Save(string folder)
    {
        foreach (var (name, shape) in drawings)
        {
            // A fresh canvas per icon, so nothing carries over from the one before. It is 768
            // pixels wide, four times the size of the saved image, to get smooth edges.
            var canvas = new Canvas(Width * 4);
            canvas.Draw(shape, Color.White);
            canvas.Save(Path.Combine(folder, name + ".png"), Width);
        }
    }
}
