/*
 * Checks where boxes end up after a frame, right after a rebuild, on other screen sizes and under
 * a new parent. Where turns an object into a text of its name and corners, which is compared with
 * the expected one. The random test makes many edits through Change and then uses Compare to match
 * the screen, laid out bit by bit, with a fresh copy of it. Children added to the inherited Screen
 * are live, so later changes to them take effect directly.
 */
using System.Numerics;

namespace Pavuro.Engine.Tests;

/// <summary>Expected positions are the lower left and upper right corners, in units from the canvas's lower left.</summary>
public class LayoutTest : InterfaceTest
{
    /// <summary>
    /// The row is 10 + 100 + 5 + 50 + 10 = 175 wide, as the hidden c takes neither width nor
    /// spacing. In the 300 wide row, a leaves 200, split 1 to 3 into 50 and 150. Margins run left,
    /// right, top, bottom, so the first b ends at 1900 and 1050. The centred column's content is
    /// 100 high and leaves 50 above and below; the anchored box takes no part. Two grid columns
    /// need 210 of 230, so c starts another row.
    /// </summary>
    static readonly (string Name, Func<SceneObject> Declare, string Expected)[] cases =
    [
        ("anchors", () => new Box("r")
        {
            Anchor = Anchor.Fill, Children =
            {
                new Box("a") { Anchor = Anchor.TopRight, Size = new(100, 50), Position = new(-10, -20) },
                new Box("b") { Anchor = Anchor.Fill, Margins = new(10, 20, 30, 40) },
                new Box("c") { Anchor = Anchor.FillTop, Height = 60 },
                new Box("d") { Size = new(100, 50), Anchor = Anchor.Center, Position = new(5, 0) },
            },
        }, "a 1810 1010 1910 1060 | b 10 40 1900 1050 | c 0 1020 1920 1080 | d 915 515 1015 565"),
        ("row", () => new Row("r")
        {
            Anchor = Anchor.BottomLeft, Padding = 10, Spacing = 5,
            Children = { Fixed("a", 100, 40), Fixed("b", 50, 20), Hidden(Fixed("c", 50, 20)) },
        }, "r 0 0 175 60 | a 10 10 110 50 | b 115 20 165 40"),
        ("row with flexible children", () => new Row("r")
        {
            Anchor = Anchor.BottomLeft, Size = new(300, 40), Stretch = true,
            Children = { Fixed("a", 100, 10), new Box("b") { FlexibleWidth = 1 }, new Box("c") { FlexibleWidth = 3 } },
        }, "a 0 0 100 40 | b 100 0 150 40 | c 150 0 300 40"),
        ("centered column", () => new Column("r")
        {
            Anchor = Anchor.BottomLeft, Size = new(200, 200), Align = Align.Center, Spacing = 20,
            Children = { Fixed("a", 100, 40), Fixed("b", 50, 40), new Box("free") { Anchor = Anchor.TopLeft, Size = new(10, 10) } },
        }, "a 50 110 150 150 | b 75 50 125 90 | free 0 190 10 200"),
        ("nested boxes fit their content", () => new Column("r")
        {
            Anchor = Anchor.BottomLeft, Padding = 5,
            Children = { new Row("a") { Children = { Fixed("b", 30, 30), Fixed("c", 30, 10) } }, Fixed("d", 40, 20) },
        }, "r 0 0 70 60 | a 5 25 65 55 | b 5 25 35 55 | c 35 35 65 45 | d 5 5 45 25"),
        ("grid", () => new Grid("r")
        {
            Anchor = Anchor.BottomLeft, Width = 230, CellSize = new(100, 50), Spacing = new(10, 10),
            Children = { Fixed("a", 1, 1), Fixed("b", 1, 1), Fixed("c", 1, 1) },
        }, "r 0 0 230 110 | a 0 60 100 110 | b 110 60 210 110 | c 0 0 100 50"),
        ("minimum sizes", () => new Row("r")
        {
            Anchor = Anchor.BottomLeft, Children = { new Row("a") { MinWidth = 80, MinHeight = 30, Children = { Fixed("b", 20, 10) } } },
        }, "r 0 0 80 30 | a 0 0 80 30 | b 0 10 20 20"),
    ];

    [Fact]
    public void Layout_DeclaredCases_HaveExpectedPositions()
    {
        foreach (var (name, declare, expected) in cases)
        {
            var declared = declare().Copy(Screen);
            Loop.Frame(0.01f);
            foreach (string entry in expected.Split(" | "))
            {
                string thing = entry.Split(' ')[0];
                // Find is used for things below the root, so the root is matched by its own name.
                var found = declared.Name == thing ? declared : declared.Find(thing)!;
                Assert.Equal($"{name}: {entry}", $"{name}: {Where(found)}");
            }
            declared.Destroy();
            Loop.Frame(0.01f);
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void WorldPosition_AnyScreenSize_IsScreenPixel()
    {
        var corner = new Box("Corner") { Anchor = Anchor.TopRight, Size = new(100, 100) };
        Screen.Children.Add(corner);
        // The scale is the smaller ratio to 1920 by 1080: for 3440 by 1440 it is 1440 / 1080 =
        // 4/3, not 3440 / 1920, and for 1024 by 640 it is 1024 / 1920.
        foreach (var (width, height, scale) in new[] { (1280, 720, 2f / 3), (3840, 2160, 2), (3440, 1440, 4f / 3),
            (1024, 640, 1024f / 1920) })
        {
            Engine.Screen.Width = width;
            Engine.Screen.Height = height;
            Loop.Frame(0.01f);
            // The box hangs by its upper right corner, so its position is the screen's corner in
            // pixels, not in units.
            Assert.Equal(new Vector3(width, height, 0), Round(corner.Transform.Position));
            Assert.Equal(scale, corner.Rect.PixelsPerUnit, 4);
        }
    }

    [Fact]
    public void Layout_EntriesReplaced_IgnoresDestroyedOnesImmediately()
    {
        var list = new Column("List") { Anchor = Anchor.BottomLeft, Children = { Fixed("old", 10, 100) } };
        Screen.Children.Add(list);
        Loop.Frame(0.01f);
        // The destroyed entry stays in Children for now, which is why the new one is reached as
        // Children[1] below, but it must no longer take space: 30, not 130.
        list.Children[0].Destroy();
        list.Children.Add(Fixed("new", 10, 30));
        Interface.Rebuild();
        Assert.Equal(30, list.Height);
        Assert.Equal("new 0 0 10 30", Where(list.Find("new")!));
        list.Children[1].Rect.Height = 50;
        list.Rect.Rebuild();
        Assert.Equal(50, list.Height);
        list.Children[1].SetActive(false);
        list.Rect.Rebuild();
        Assert.Equal(0, list.Height);
        // The entry becomes active while its list is off, a change the list must still notice when
        // it is switched on again.
        list.SetActive(false);
        list.Children[1].SetActive(true);
        list.SetActive(true);
        list.Rect.Rebuild();
        Assert.Equal(50, list.Height);
    }

    [Fact]
    public void SetParent_WorldPoseKeptOrNot_KeepsPositionOrAnchorOffset()
    {
        var left = new Box("Left") { Anchor = Anchor.BottomLeft, Size = new(200, 200),
            Children = { new Box("Thing") { Anchor = Anchor.BottomLeft, Size = new(20), Position = new(5, 5) } } };
        var right = new Box("Right") { Anchor = Anchor.BottomRight, Size = new(300, 300) };
        Screen.Children.Add(left);
        Screen.Children.Add(right);
        var thing = left.Children[0];
        // Only the offset of 5 is kept. The right box starts at 1920 - 300 = 1620, so the thing
        // lands at 1625.
        thing.SetParent(right, keepWorldPose: false);
        Assert.Equal("Thing 1625 5 1645 25", Where(thing));
        // By default the place on the screen is kept instead, and the offset from the left box
        // becomes 1625.
        thing.SetParent(left);
        Assert.Equal("Thing 1625 5 1645 25", Where(thing));
        Assert.Equal(new Vector2(1625, 5), thing.Rect.AnchoredPosition);
        // The anchored position now holds for the upper right corner, so the box of 20 moves to
        // 1605 and -15.
        thing.Rect.Pivot = new(1, 1);
        Assert.Equal("Thing 1605 -15 1625 5", Where(thing));
    }

    /// <summary>Only changed elements are laid out again. Whatever has changed, the result must be the same as for a new screen.</summary>
    [Fact]
    public void Layout_RandomChanges_MatchesNewScreen()
    {
        for (int seed = 0; seed < 300; seed++)
        {
            // The seed makes a failure repeatable, as long as the calls to random keep their
            // number and order, here and in Change.
            var random = new Random(seed);
            var top = new Box("top") { Anchor = Anchor.Fill };
            // The first entry stays `top`: new things are appended, and Change doesn't hide,
            // reparent or destroy the first one. So the list is never empty.
            var things = new List<SceneObject> { top };
            Screen.Children.Add(top);
            for (int step = 0; step < 100; step++)
            {
                var thing = things[random.Next(things.Count)];
                Change(thing, things, random);
                // Layout runs only now and then, so that several changes pile up before it in
                // different mixtures.
                if (random.Next(6) == 0)
                    Interface.Rebuild();
                if (random.Next(15) == 0)
                    Loop.Frame(0.01f);
                things.RemoveAll(gone => gone.IsDestroyed);
            }
            Interface.Rebuild();
            var fresh = Screen.Copy();
            Interface.Rebuild();
            Compare(top, fresh.Find("top")!, seed);
            fresh.Destroy();
            top.Destroy();
            Loop.Frame(0.01f);
        }
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Applies one random change, or none when the guard of the chosen case fails. Length gives 10
    /// to 190 in steps of 10, since the upper bound of Next is exclusive.
    /// </summary>
    static void Change(SceneObject thing, List<SceneObject> things, Random random)
    {
        float Length() => random.Next(1, 20) * 10;
        switch (random.Next(12))
        {
            case 0 or 1 or 2 or 3:
                Box child = random.Next(5) switch
                {
                    0 => new Row($"row{things.Count}") { Spacing = random.Next(5), Stretch = random.Next(2) == 0,
                        Align = (Align)random.Next(9) },
                    1 => new Column($"column{things.Count}") { Padding = random.Next(5), Align = (Align)random.Next(9) },
                    2 => new Label($"label{things.Count}") { Text = "Some words that may need more than a line" },
                    3 => new Grid($"grid{things.Count}") { CellSize = new(30, 20), Columns = random.Next(3) },
                    _ => Fixed($"box{things.Count}", Length(), Length()),
                };
                if (random.Next(3) == 0)
                    child.FlexibleWidth = 1;
                things.Add(child);
                thing.Children.Add(child);
                break;
            case 4:
                thing.Rect.Width = Length();
                break;
            case 5:
                thing.Rect.Size = new(Length(), Length());
                break;
            case 6 when thing != things[0]:
                thing.ActiveSelf = !thing.ActiveSelf;
                break;
            case 7:
                var parent = things[random.Next(things.Count)];
                // A thing can't be put under itself or its own descendants, which would make a
                // loop of parents, so such a step is given up.
                for (var above = parent; above != null; above = above.Parent)
                    if (ReferenceEquals(above, thing))
                        return;
                if (thing != things[0])
                    thing.SetParent(parent, keepWorldPose: false);
                break;
            // One in 12 times one in 4 makes about 1 of 48 steps, while 4 of 12 add something, so
            // the tree has time to grow.
            case 8 when thing != things[0] && random.Next(4) == 0:
                thing.Destroy();
                break;
            case 9:
                thing.SiblingIndex = random.Next(3);
                break;
            case 10 when thing.Get<Text>() is { } text:
                text.Value = new string('x', random.Next(20)) + " " + new string('y', random.Next(9));
                break;
            case 11:
                // Half the time this is 0, which takes an earlier minimum away again.
                thing.Rect.MinHeight = random.Next(2) * Length();
                thing.Rect.FitWidth = thing.Get<Layout>() is not null;
                break;
        }
    }

    static void Compare(SceneObject changed, SceneObject fresh, int seed)
    {
        // Destroyed children can still be listed until a later frame, and the copy is expected not
        // to have them.
        var left = changed.Children.Where(child => !child.IsDoomed).ToArray();
        Assert.Equal(left.Length, fresh.Children.Count);
        // The layout of things that are off isn't compared, nor is anything below them, but their
        // number of children must still match.
        if (!changed.IsActive)
            return;
        Assert.True(Vector2.Distance(changed.Rect.Size, fresh.Rect.Size) < 0.1f
            && Vector2.Distance(changed.Rect.ScreenPosition, fresh.Rect.ScreenPosition) < 0.1f,
            $"seed {seed}: {changed.Name} in {changed.Parent!.Name} has {changed.Rect.Size} at {changed.Rect.ScreenPosition}, not {fresh.Rect.Size} at {fresh.Rect.ScreenPosition}");
        for (int i = 0; i < left.Length; i++)
            Compare(left[i], fresh.Children[i], seed);
    }

    static Box Fixed(string name, float width, float height) => new(name) { Size = new(width, height) };

    static Box Hidden(Box box)
    {
        box.ActiveSelf = false;
        return box;
    }

    static Vector3 Round(Vector3 v) => new(MathF.Round(v.X), MathF.Round(v.Y), v.Z);

    /// <summary>
    /// Screen pixels are divided by the scale to get canvas units, rounded to whole ones. The
    /// invariant format keeps the text independent of the machine's language.
    /// </summary>
    string Where(SceneObject thing)
    {
        var rect = thing.Rect;
        float scale = Screen.Rect.PixelsPerUnit;
        Vector2 low = rect.ToScreen(rect.Min) / scale, high = rect.ToScreen(rect.Max) / scale;
        return FormattableString.Invariant(
            $"{thing.Name} {MathF.Round(low.X)} {MathF.Round(low.Y)} {MathF.Round(high.X)} {MathF.Round(high.Y)}");
    }
}
