/*
 * Runs small scenes frame by frame and checks the order of component callbacks, the copying of
 * templates, scene loading, routines and clocks. A Witness writes its callbacks as "label.step"
 * into the shared list calls. A test changes objects, advances time with Loop.Frame and compares
 * the text from Taken, which also empties the list, so the next comparison sees just what happened
 * since.
 */
using System.Collections;

namespace Pavuro.Engine.Tests;

public class LifeCycleTest : EngineTest
{
    /// <summary>
    /// Static, so that the nested Witness and static local functions can write to it. It outlives a
    /// test, which is why the constructor empties it: xUnit creates a new instance for each test.
    /// </summary>
    static readonly List<string> calls = [];

    public LifeCycleTest() => calls.Clear();

    class Witness : Component
    {
        public string Label = "a";
        public Action<string>? Also;
        protected internal override void OnCreate() => Note("create");
        protected internal override void OnEnable() => Note("enable");
        protected internal override void Start() => Note("start");
        protected internal override void FixedUpdate() => Note("fixed");
        protected internal override void Update() => Note("frame");
        protected internal override void LateUpdate() => Note("late");
        protected internal override void OnDisable() => Note("disable");
        protected internal override void OnDestroy() => Note("destroy");

        void Note(string step)
        {
            // Noted before Also runs, so a step whose Also throws still appears in the list.
            calls.Add($"{Label}.{step}");
            Also?.Invoke(step);
        }
    }

    static string Taken()
    {
        string text = string.Join(" ", calls);
        calls.Clear();
        return text;
    }

    [Fact]
    public void Scene_DeclaredInAdvance_IsUsedForOneLoad()
    {
        int declared = 0;
        Scenes.Register("Ahead", () => [new SceneObject($"Thing {++declared}")]);
        Scenes.Declare("Ahead");
        for (int i = 1; i <= 2; i++)
        {
            // In the first round, Declare has run the factory once. In the second, the value is
            // still 1, which shows that the first load took the prepared scene. That one is then
            // used up, so the second load runs the factory again and gets "Thing 2".
            Assert.Equal(1, declared);
            Scenes.Load("Ahead");
            Loop.Frame(0.02f);
            Assert.Equal(($"Thing {i}", true), (Scenes.Active.Roots.Single().Name, Scenes.Active.Roots.Single().IsLive));
        }
    }

    [Fact]
    public void Component_WholeLifeCycle_CallsCallbacksInOrder()
    {
        // After such a long frame, the next one has exactly one fixed step.
        Loop.Frame(1);
        var thing = SceneObject.Create("Thing");
        thing.Add(new Witness());
        Assert.Equal("a.create a.enable", Taken());
        Loop.Frame(0.02f);
        Assert.Equal("a.start a.fixed a.frame a.late", Taken());
        // A millisecond is too short for another fixed step, and Start isn't repeated.
        Loop.Frame(0.001f);
        Assert.Equal("a.frame a.late", Taken());
        thing.SetActive(false);
        Loop.Frame(0.02f);
        Assert.Equal("a.disable", Taken());
        thing.SetActive(true);
        Assert.Equal("a.enable", Taken());
        thing.Destroy();
        // Destroy takes effect at the end of the frame: the object still gets its update and late
        // update, then disable and destroy. After that, == reports null although the variable
        // still holds a reference.
        Assert.True(thing != null);
        Loop.Frame(0.001f);
        Assert.Equal("a.frame a.late a.disable a.destroy", Taken());
        Assert.True(thing == null);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Copy_OfTemplate_StartsImmediatelyWithOwnReferences()
    {
        // Made with new instead of SceneObject.Create, the template isn't part of the scene, so
        // the frame below triggers no callbacks.
        var template = new SceneObject("Template")
        {
            Components = { new Witness { Label = "t" } },
            Children = { new SceneObject("Child") { Components = { new Pointer() } } },
        };
        var original = template.Children[0].Get<Pointer>()!;
        (original.Target, original.Place) = (template, template.Transform);
        Loop.Frame(0.02f);
        Assert.Equal("", Taken());

        // The copy takes over Also. "inside" therefore lands between create and enable, which
        // shows that both callbacks run before Copy returns.
        template.Get<Witness>()!.Also = step =>
        {
            if (step == "create")
                calls.Add("inside");
        };
        var copy = template.Copy();
        Assert.Equal("t.create inside t.enable", Taken());
        var pointer = copy.Find("Child")!.Get<Pointer>()!;
        // References that point into the template must lead to the matching parts of the copy, not
        // back to the template.
        Assert.Same(copy, pointer.Target);
        Assert.Same(copy.Transform, pointer.Place);
        Assert.Equal(0, pointer.Private);
    }

    class Pointer : Component
    {
        public SceneObject? Target;
        public Transform? Place;
        int count;
        public int Private => count;
        protected internal override void Update() => count++;
    }

    [Fact]
    public void Component_ParentInactive_IsCreatedLater()
    {
        var parent = SceneObject.Create("Parent");
        parent.SetActive(false);
        var child = SceneObject.Create("Child", parent);
        child.Add(new Witness());
        Loop.Frame(0.02f);
        Assert.Equal("", Taken());
        // Creation waits until the parent is active too, then create and enable follow at once,
        // within this call.
        parent.SetActive(true);
        Assert.Equal("a.create a.enable", Taken());
    }

    [Fact]
    public void Component_ThrowsException_OthersContinue()
    {
        // Three of the steps throw: create during Add, then start and frame in the loop. That
        // gives the three errors, and x still gets its late update.
        SceneObject.Create("Bad").Add(new Witness { Label = "x", Also = step => { if (step is "create" or "start" or "frame")
            throw new InvalidOperationException(step); } });
        SceneObject.Create("Good").Add(new Witness { Label = "y" });
        // Discards the create and enable steps, which aren't compared here.
        Taken();
        Loop.Frame(0);
        Assert.Equal("x.start y.start x.frame y.frame x.late y.late", Taken());
        Assert.Equal(3, Errors.Count);
    }

    [Fact]
    public void Routine_Started_RunsImmediatelyAndCanStopItself()
    {
        var host = SceneObject.Create("Host").Add(new Witness());
        int steps = 0;
        IEnumerator Steps()
        {
            steps++;
            yield return null;
            steps++;
            yield return Wait.EndOfFrame;
            steps++;
            host.StopAllRoutines();
            yield return null;
            steps++;
        }
        // Runs the routine up to its first yield before returning, hence one step already. The
        // first frame brings the second step and, at its end, the third, which stops the routine
        // before the fourth.
        var routine = host.StartRoutine(Steps());
        Assert.Equal(1, steps);
        for (int i = 0; i < 4; i++)
            Loop.Frame(0.001f);
        Assert.Equal(3, steps);
        Assert.True(routine!.IsDone);
        host.Object.SetActive(false);
        // An inactive host returns null and doesn't run even the first part, so the count stays at
        // 3.
        Assert.Null(host.StartRoutine(Steps()));
        Assert.Equal(3, steps);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Routine_StartedDuringUpdate_ContinuesInNextFrame()
    {
        int begun = -1;
        var frames = new List<int>();
        IEnumerator Steps()
        {
            yield return null;
            frames.Add(Time.Frame - begun);
            yield return Wait.Seconds(0);
            frames.Add(Time.Frame - begun);
            yield return Wait.EndOfFrame;
            frames.Add(Time.Frame - begun);
        }
        // The lambda needs the variable before Add returns. It isn't read too early, because
        // create and enable leave at the check of the step.
        Witness host = null!;
        host = SceneObject.Create("Host").Add(new Witness
        {
            Also = step =>
            {
                // Once begun is set, later frames don't start another routine.
                if (step != "frame" || begun >= 0)
                    return;
                begun = Time.Frame;
                host.StartRoutine(Steps());
            },
        });
        for (int i = 0; i < 4; i++)
            Loop.Frame(0.001f);
        // A plain yield continues one frame later and a wait of zero seconds takes one more. The
        // end of the frame still belongs to that second frame, so its number repeats.
        Assert.Equal([1, 2, 2], frames);
    }

    /// <summary>The objects of the session may already be destroyed.</summary>
    [Fact]
    public void Quit_DuringFrame_StopsOtherComponentsAndRoutines()
    {
        var host = SceneObject.Create("Host").Add(new Witness());
        host.StartRoutine(Steps("one"));
        host.StartRoutine(Steps("other"));
        // Both routines are due in this frame. The first one quits, which must keep the second
        // from continuing and LateUpdate from being called.
        Loop.Frame(0.001f);
        Assert.Contains("one", calls);
        Assert.DoesNotContain("other", calls);
        Assert.DoesNotContain("a.late", calls);

        static IEnumerator Steps(string name)
        {
            yield return null;
            calls.Add(name);
            Loop.Quit();
        }
    }

    [Fact]
    public void Clocks_AfterLongFrame_StayInSync()
    {
        double before = Time.NowExact - Time.Fixed;
        Loop.Frame(3);
        Loop.Frame(0.02f);
        // The long frame must not leave the fixed clock seconds behind. The distance between the
        // clocks may change by 0.02 seconds, plus a little for rounding.
        Assert.Equal(before, Time.NowExact - Time.Fixed, 0.0201);
    }
}
