/*
 * Checks which components hear of a trigger's start, duration and end. A Witness on each object
 * writes its calls into one static list, which Step and Taken return as sorted text: Step runs a
 * frame first, while Taken shows what was reported without one. The walker carries the body and
 * its child, the foot, the collider, so a contact with the volume is heard by three objects.
 * Sorting means that the tests say nothing about the order of calls.
 */
namespace Pavuro.Engine.Tests;

public class ContactsTest : EngineTest
{
    static readonly List<string> calls = [];

    readonly SceneObject walker, volume;

    public ContactsTest()
    {
        // Reaches 1 from the origin on each side. The walker starts at 9, out of contact.
        volume = Add("volume", new BoxCollider { IsTrigger = true, Size = new(2) });
        // The walker's collider is below the object with the body. Both are notified of contacts.
        walker = SceneObject.Create("walker");
        walker.Add(new Body());
        walker.Add(new Witness());
        walker.Transform.Position = new(9, 0, 0);
        Add("foot", new CapsuleCollider(), walker);
        // The list is static and may still hold calls from the test before.
        calls.Clear();
    }

    class Witness : Component
    {
        /// <summary>
        /// Lets a test change the scene in the middle of a notification. It runs after the call is
        /// noted, so the call is in the list whatever the handler does.
        /// </summary>
        public Action<string>? Also;
        protected internal override void OnTriggerEnter(Collider other) => Note("enter", other);
        protected internal override void OnTriggerStay(Collider other) => Note("stay", other);
        protected internal override void OnTriggerExit(Collider other) => Note("exit", other);

        void Note(string what, Collider other)
        {
            calls.Add($"{Object.Name}:{what}({other.Object.Name})");
            Also?.Invoke(what);
        }
    }

    static SceneObject Add(string name, Collider collider, SceneObject? parent = null)
    {
        var thing = SceneObject.Create(name, parent);
        thing.Add(collider);
        thing.Add(new Witness());
        return thing;
    }

    static string Step()
    {
        // One fixed time step, so that contacts are updated once.
        Loop.Frame(Time.FixedDelta);
        return Taken();
    }

    static string Taken()
    {
        string text = string.Join(" ", calls.Order());
        calls.Clear();
        return text;
    }

    /// <summary>
    /// The first step of a contact reports both enter and stay. The volume is told of the foot,
    /// which has the collider, and not of the walker.
    /// </summary>
    const string
        Enters = "foot:enter(volume) foot:stay(volume) volume:enter(foot) volume:stay(foot) walker:enter(volume) walker:stay(volume)",
        Stays = "foot:stay(volume) volume:stay(foot) walker:stay(volume)",
        Exits = "foot:exit(volume) volume:exit(foot) walker:exit(volume)";

    [Fact]
    public void Trigger_BodyMovesThrough_NotifiesBothSides()
    {
        Assert.Equal("", Step());
        walker.Transform.Position = new(1.4f, 0, 0);
        Assert.Equal(Enters, Step());
        Assert.Equal(Stays, Step());
        // The volume now ends at 0.5 instead of 1, so it leaves the walker, which hasn't moved.
        volume.Transform.LocalScale = new(0.5f, 1, 1);
        Assert.Equal(Exits, Step());
        Assert.Equal("", Step());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Trigger_ColliderDisabledOrDestroyed_ExitsImmediately()
    {
        walker.Transform.Position = default;
        Assert.Equal(Enters, Step());
        volume.Get<Collider>()!.Enabled = false;
        // Read without another frame, because disabling has to report the exit at once.
        Assert.Equal(Exits, Taken());
        volume.Get<Collider>()!.Enabled = true;
        Assert.Equal(Enters, Step());
        walker.SetActive(false);
        Assert.Equal(Exits, Taken());
        Assert.Equal("", Step());
        walker.SetActive(true);
        Assert.Equal(Enters, Step());
        volume.Destroy();
        // Destroying takes effect later than disabling: the step still reports stay, then exit.
        // Sorting mixes the two, so the lengths are compared, with one more for the space between
        // them.
        Assert.Equal(Stays.Length + Exits.Length + 1, Step().Length);
        Assert.Equal("", Step());
    }

    // Everything that was notified of the start is notified of the end, and nothing else is.
    [Theory]
    [InlineData("volume", "volume:enter(foot) volume:exit(foot)")]
    [InlineData("foot", "foot:enter(volume) foot:exit(volume) volume:enter(foot) volume:exit(foot)")]
    public void Trigger_DisabledDuringEnter_NotifiesSameComponentsOfExit(string who, string heard)
    {
        // If the volume ends the contact on its own call, the foot never hears of it. If the foot
        // does, the volume was told before, so both hear the exit.
        var breaker = who == "volume" ? volume : walker.Find(who)!;
        breaker.Get<Witness>()!.Also = what =>
        {
            if (what == "enter")
                volume.SetActive(false);
        };
        walker.Transform.Position = default;
        // The walker's calls are left out of this comparison.
        Assert.Equal(heard, string.Join(" ", Step().Split(' ').Where(call => !call.StartsWith("walker"))));
        Assert.Equal("", Step());
        Assert.Empty(Errors);
    }

    [Fact]
    public void TriggerExit_HandlerDisablesOtherTrigger_AllExitsAreReported()
    {
        var second = Add("second", new BoxCollider { IsTrigger = true, Size = new(2) });
        walker.Transform.Position = default;
        string enters = Step();
        // Switches off the second trigger while the exits of the first are being reported. For
        // other calls it stays active.
        volume.Get<Witness>()!.Also = what => second.SetActive(what != "exit");
        walker.SetActive(false);
        // There are two triggers with three listeners each, so six enters need six exits.
        Assert.Equal(enters.Split(' ').Count(call => call.Contains("enter")), Taken().Split(' ').Count(call => call.Contains("exit")));
        second.SetActive(true);
        walker.SetActive(true);
        Assert.Equal(enters, Step());
        Assert.Equal(enters.Split(' ').Count(call => call.Contains("stay")), Step().Split(' ').Length);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Contacts_LayersSeparatedOrBodyMissing_AreIgnored()
    {
        walker.Transform.Position = default;
        // This table is static, so the finally block must restore it even if an assertion fails.
        Contacts.SetLayersMeet(0, 5, false);
        try
        {
            volume.Layer = 5;
            Assert.Equal("", Step());
            volume.Layer = 0;
            Assert.Equal(Enters, Step());
        }
        finally
        {
            Contacts.SetLayersMeet(0, 5, true);
        }
        walker.Get<Body>()!.Enabled = false;
        // The walker isn't told, since its own body was disabled.
        Assert.Equal("foot:exit(volume) volume:exit(foot)", Step());
        Add("wall", new SphereCollider());
        // Wall, foot and volume all overlap, but none has an active body.
        Assert.Equal("", Step());
        volume.Add(new Body());
        // One body on the volume is enough for its contacts with foot and wall. Those two still
        // don't notice each other.
        Assert.Equal("foot:enter(volume) foot:stay(volume) volume:enter(foot) volume:enter(wall) volume:stay(foot) volume:stay(wall) "
            + "wall:enter(volume) wall:stay(volume)", Step());
    }
}
