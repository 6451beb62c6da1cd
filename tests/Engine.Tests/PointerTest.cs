/*
 * Drives the interface with simulated mouse and touch input and checks which scene objects receive
 * which pointer events, and in what order. Small handler components append "object.event" entries
 * to one shared list. A test places elements with At, moves or presses the pointer through
 * inherited helpers or feeds Input directly, and compares the recorded text with Taken, which also
 * empties the list. Because the order of entries is compared too, a change in the sequence of
 * enter, down, up, click, drag and drop shows up here even if the same handlers are still reached.
 */
using System.Numerics;

namespace Pavuro.Engine.Tests;

public class PointerTest : InterfaceTest
{
    /// <summary>
    /// Static because the nested components have no reference to the test instance. xUnit creates a
    /// new instance for each test, so the constructor empties what an earlier test left behind.
    /// </summary>
    static readonly List<string> calls = [];

    public PointerTest() => calls.Clear();

    class Note : Component
    {
        /// <summary>
        /// Entries begin with the name of the object that owns the component, so the names given to
        /// At are part of the expected strings.
        /// </summary>
        protected void Add(string what) => calls.Add($"{Object.Name}.{what}");
    }

    sealed class Hover : Note, IPointerEnter, IPointerExit
    {
        public void OnPointerEnter(PointerEvent e) => Add("enter");
        public void OnPointerExit(PointerEvent e) => Add("exit");
    }

    sealed class Pressed : Note, IPointerDown, IPointerUp, IPointerClick
    {
        /// <summary>
        /// The left button goes unnamed, so a left press is recorded as "down" and a right press as
        /// "downRight". Up and click don't record their button.
        /// </summary>
        public void OnPointerDown(PointerEvent e) => Add("down" + (e.Button == PointerButton.Left ? "" : e.Button.ToString()));
        public void OnPointerUp(PointerEvent e) => Add("up");
        public void OnPointerClick(PointerEvent e) => Add("click");
    }

    sealed class Dragged : Note, IBeginDrag, IDrag, IEndDrag
    {
        public void OnBeginDrag(PointerEvent e) => Add("begin");
        public void OnDrag(PointerEvent e) => Add("drag");
        public void OnEndDrag(PointerEvent e) => Add("end");
    }

    sealed class Target : Note, IDrop
    {
        /// <summary>
        /// Dragged has to be set while a drop is delivered. Dropping "thing" on "place" is recorded
        /// as "place.drop thing".
        /// </summary>
        public void OnDrop(PointerEvent e) => Add("drop " + e.Dragged!.Name);
    }

    /// <summary>Passes its drags to the handlers above its parent.</summary>
    sealed class Passer : Note, IDrag
    {
        /// <summary>
        /// Raising starts at the parent, since starting at its own object would find this handler
        /// again. Nothing is recorded here, so an entry can come only from the handler above.
        /// </summary>
        public void OnDrag(PointerEvent e) => Interface.Raise<IDrag>(Object.Parent, e);
    }

    /// <summary>
    /// Makes a square with sides of 100, placed x to the right of the bottom left corner.
    /// At("other", 200) therefore covers 200 to 300 horizontally, and the point (250, 50) is its
    /// center.
    /// </summary>
    static Picture At(string name, float x, params Component[] components)
    {
        var picture = new Picture(name) { Anchor = Anchor.BottomLeft, Position = new(x, 0), Size = new(100), ReceivesPointer = true };
        foreach (var component in components)
            picture.Add(component);
        return picture;
    }

    /// <summary>
    /// Reading also empties the list, so the next call returns just what came in between. Calls
    /// that ignore the result serve to discard entries the test doesn't care about.
    /// </summary>
    static string Taken()
    {
        string text = string.Join(' ', calls);
        calls.Clear();
        return text;
    }

    [Fact]
    public void PointerEvents_NestedObjects_ReachAncestorsOrNearestHandler()
    {
        var inner = At("inner", 0, new Hover());
        var outer = At("outer", 0, new Hover(), new Pressed());
        // Twice as wide as inner, so that x = 150 is on outer but no longer on inner.
        outer.Size = new(200, 100);
        outer.Children.Add(inner);
        Screen.Children.Add(outer);
        Screen.Children.Add(At("other", 200, new Hover()));
        Move(50, 50);
        // Enter goes to the element under the pointer and then to its ancestors. Moving from inner
        // to outer afterwards sends one exit, because the pointer hasn't left outer.
        Assert.Equal("inner.enter outer.enter", Taken());
        Move(150, 50);
        Assert.Equal("inner.exit", Taken());
        Move(50, 50);
        Taken();
        Press(Key.MouseLeft, true);
        Press(Key.MouseLeft, false);
        // The press hits inner, which has no handler for it, so the nearest ancestor with one
        // receives down, up and click.
        Assert.Equal("outer.down outer.up outer.click", Taken());
        Press(Key.MouseRight, true);
        Move(250, 50);
        Press(Key.MouseRight, false);
        // Up goes to the object that was pressed, although the pointer is over another one by
        // then. There is no click, because press and release happened on different elements.
        Assert.Equal("outer.downRight inner.exit outer.exit other.enter outer.up", Taken());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Drag_Released_SendsUpThenDropThenEnd()
    {
        Screen.Children.Add(At("thing", 0, new Pressed(), new Dragged()));
        Screen.Children.Add(At("place", 200, new Hover(), new Target()));
        Move(50, 50);
        Press(Key.MouseLeft, true);
        // A move by 3 is too short to begin a drag. The next one ends 30 from the press and sends
        // begin and the first drag together.
        Move(53, 50);
        Assert.Equal("thing.down", Taken());
        Move(80, 50);
        Assert.Equal("thing.begin thing.drag", Taken());
        Move(250, 50);
        // While dragging, elements under the pointer are still entered, but the drag events stay
        // with the object on which the drag began.
        Assert.Equal("place.enter thing.drag", Taken());
        Press(Key.MouseLeft, false);
        Assert.Equal("thing.up place.drop thing thing.end", Taken());
    }

    [Fact]
    public void Button_ListDragged_IsReleasedWithoutClick()
    {
        var list = At("list", 0, new Dragged());
        list.Children.Add(At("button", 0, new Pressed()));
        Screen.Children.Add(list);
        Move(50, 50);
        Press(Key.MouseLeft, true);
        Move(50, 80);
        // Returning to the button doesn't restore its click: when the list began its drag, the
        // button got its up early and lost the press. Both moves send a drag to the list, hence
        // two entries.
        Move(50, 50);
        Press(Key.MouseLeft, false);
        Assert.Equal("button.down list.begin button.up list.drag list.drag list.end", Taken());
    }

    /// <summary>
    /// The same move by 12 is a drag at scale 1 and still a click at scale 2, so the distance that
    /// begins a drag has to grow with the scale of the display.
    /// </summary>
    [Theory]
    [InlineData(1, "button.down list.begin button.up list.drag list.end")]
    [InlineData(2, "button.down button.up button.click")]
    public void Pointer_MovesALittleWhilePressed_ClicksOnHighResolutionDisplays(float scale, string expected)
    {
        float before = Engine.Screen.Scale;
        Engine.Screen.Scale = scale;
        var list = At("list", 0, new Dragged());
        list.Children.Add(At("button", 0, new Pressed()));
        Screen.Children.Add(list);
        Move(50, 50);
        Press(Key.MouseLeft, true);
        Move(50, 62);
        Press(Key.MouseLeft, false);
        // The scale is static. It is restored before the comparison, so that a failed assertion
        // doesn't pass it on to other tests.
        Engine.Screen.Scale = before;
        Assert.Equal(expected, Taken());
    }

    [Fact]
    public void PointerEvent_RaisedAgain_ReachesHandlerAbove()
    {
        var list = At("list", 0, new Dragged());
        list.Children.Add(At("passer", 0, new Passer()));
        Screen.Children.Add(list);
        Move(50, 50);
        Press(Key.MouseLeft, true);
        Move(90, 50);
        // The passer is the nearest drag handler and so owns the drag. It forwards drag events but
        // not begin or end, which is why list.begin is missing although the list handles it.
        Assert.Equal("list.drag", Taken());
    }

    [Fact]
    public void Pointer_CursorLocked_ReachesNothing()
    {
        Screen.Children.Add(At("thing", 0, new Hover(), new Pressed(), new Dragged()));
        Move(50, 50);
        Press(Key.MouseLeft, true);
        Move(80, 50);
        Taken();
        Assert.True(Interface.IsPointerOver);
        Input.CursorLocked = true;
        // Locking the cursor takes effect on this property at once, without a frame in between.
        Assert.False(Interface.IsPointerOver);
        Press(Key.MouseLeft, false);
        Press(Key.MouseLeft, true);
        // The running press and drag are ended properly with up, end and exit, but without a
        // click. The new press reaches nothing.
        Assert.Equal("thing.up thing.end thing.exit", Taken());
        Input.CursorLocked = false;
        // The pointer hasn't moved, yet one frame after unlocking the element beneath it is
        // entered again.
        Loop.Frame(0.01f);
        Assert.Equal("thing.enter", Taken());
    }

    [Fact]
    public void Pick_ElementsOverlap_FindsFrontmostThatBlocksPointer()
    {
        var window = new Box("window") { Anchor = Anchor.BottomLeft, Size = new(100), Components = { new Mask() } };
        var wide = At("wide", 0);
        wide.Size = new(500, 100);
        window.Children.Add(wide);
        var veil = At("veil", 0);
        veil.Color = Color.Clear;
        Screen.Children.Add(window);
        Screen.Children.Add(veil);
        // The veil was added last and is therefore in front. Its transparent color doesn't keep it
        // from being picked.
        Assert.Equal("veil", Interface.Pick(new(50, 50))?.Name);
        ((Image)veil).GivesWay = true;
        Assert.Equal("wide", Interface.Pick(new(50, 50))?.Name);
        window.SetActive(false);
        // An element that gives way is still found if nothing else lies under the point.
        Assert.Equal("veil", Interface.Pick(new(50, 50))?.Name);
        window.SetActive(true);
        veil.Add(new CanvasGroup { BlocksPointer = false });
        Assert.Equal("wide", Interface.Pick(new(50, 50))?.Name);
        // Wide extends to 500, but the mask of its parent cuts it off at 100, and the cut part
        // can't be picked.
        Assert.Null(Interface.Pick(new(150, 50)));
        veil.SetActive(false);
        wide.Transform.LocalRotation = Rotations.FromAngles(0, 0, 90);
        // Turned by 90 degrees, wide no longer covers the point, so picking has to take rotation
        // into account.
        Assert.Null(Interface.Pick(new(50, 50)));
        window.Destroy();
        Assert.Null(Interface.Pick(new(50, 50)));
    }

    [Fact]
    public void Touch_TwoFingers_PressSeparatelyAndFirstMovesPointer()
    {
        Screen.Children.Add(At("left", 0, new Hover(), new Pressed()));
        Screen.Children.Add(At("right", 200, new Pressed()));
        Input.FeedTouch(5, new(50, 50), TouchPhase.Began);
        Input.FeedTouch(6, new(250, 50), TouchPhase.Began);
        Loop.Frame(0.01f);
        // The first finger also acts as the mouse: it sets the pointer position and holds the left
        // button. The second finger changes neither, but presses elements on its own.
        Assert.Equal(new Vector2(50, 50), Input.PointerPosition);
        Assert.True(Input.WentDown(Key.MouseLeft));
        Input.FeedTouch(6, new(250, 50), TouchPhase.Ended);
        Input.FeedTouch(5, new(50, 50), TouchPhase.Ended);
        Loop.Frame(0.01f);
        Assert.False(Input.IsHeld(Key.MouseLeft));
        // Touches are handled in the order they were fed, even within one frame. A lifted finger
        // is over nothing, so left.exit follows the click without any move.
        Assert.Equal("left.enter left.down right.down right.up right.click left.up left.click left.exit", Taken());
    }

    [Fact]
    public void QuickClick_ClosesWindow_IsStillOverInterface()
    {
        var window = Buttons.Confirm("Close");
        window.Anchor = Anchor.Center;
        Screen.Children.Add(window);
        ((Button)window).Clicked += () => window.SetActive(false);
        Click(window);
        Assert.False(window.IsActive);
        // The window is gone, but until the next frame the pointer still counts as over the
        // interface. Code that asks right after the click can thus tell that it wasn't meant for
        // the world behind.
        Assert.True(Interface.IsPointerOver);
        Loop.Frame(0.01f);
        Assert.False(Interface.IsPointerOver);
    }

    /// <summary>
    /// False means that the click closes the pressed element and reveals the other one behind it,
    /// true that it opens the other one in front, and null that nothing changes. In the first two
    /// cases the second click must reach neither element.
    /// </summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 1)]
    [InlineData(null, 2)]
    public void DoubleClick_FirstClickShowsSomethingElse_IsOnlyForFirstElement(bool? opens, int clicks)
    {
        SceneObject pressed = At("pressed", 0, new Pressed()), other = At("other", 0, new Pressed());
        var button = new Button();
        pressed.Add(button);
        // Later children are in front, so the order decides whether the other element covers the
        // pressed one or lies behind it.
        foreach (var part in (SceneObject[])(opens == true ? [pressed, other] : [other, pressed]))
            Screen.Children.Add(part);
        Screen.Children.Add(At("elsewhere", 200, new Pressed()));
        other.SetActive(opens != true);
        button.Clicked += () =>
        {
            other.SetActive(true);
            pressed.SetActive(opens != false);
        };
        Move(50, 50);
        for (int i = 0; i < 2; i++)
        {
            Press(Key.MouseLeft, true);
            // Also holds for the second press, which is swallowed in two of the cases.
            Assert.True(Interface.IsPointerOver);
            Press(Key.MouseLeft, false);
        }
        Assert.Equal(string.Join(' ', Enumerable.Repeat("pressed.down pressed.up pressed.click", clicks)), Taken());
        Move(250, 50);
        Press(Key.MouseLeft, true);
        // Presses are swallowed just at the old place: after a move to another element the next
        // one arrives normally.
        Assert.Equal("elsewhere.down", Taken());
    }

    [Fact]
    public void Button_SeveralClicksInOneFrame_CountsAll()
    {
        int clicks = 0;
        var button = Buttons.Confirm("Go");
        ((Button)button).Clicked += () => clicks++;
        button.Anchor = Anchor.Center;
        Screen.Children.Add(button);
        Interface.Rebuild();
        // Two full clicks are queued before a single frame. Looking only at the button state at
        // the end of the frame would find it released and count none.
        for (int i = 0; i < 2; i++)
        {
            Input.FeedPointer(new(960, 540));
            Input.FeedKey(Key.MouseLeft, true);
            Input.FeedKey(Key.MouseLeft, false);
        }
        Loop.Frame(0.01f);
        Assert.Equal(2, clicks);
        button.Interactable = false;
        Click(button);
        // A group on the screen disables the button although its own Interactable is true again,
        // so the count stays at 2.
        Screen.Add(new CanvasGroup { Interactable = false });
        button.Interactable = true;
        Click(button);
        Assert.Equal(2, clicks);
        Assert.Equal(ControlState.Disabled, ((Button)button).State);
    }
}
