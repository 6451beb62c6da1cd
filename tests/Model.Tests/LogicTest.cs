/*
 * Runs small circuits in a LogicWorld and compares what arrives at a lamp, frame by frame, with a
 * string of 0 and 1. Levers and buttons feed signals in through Pull, Watch advances the manager
 * by one update for each character, and the lamp's InputState is the result. Signals cross a whole
 * chain of gates within one frame, so the strings for input and output line up. A frame lasts 0.1
 * seconds, which turns the settings for time into numbers of characters.
 */
namespace Pavuro.Model.Tests;

public class LogicTest
{
    readonly LogicWorld world = new();

    /// <summary>Compares the output of a gate, frame by frame, with the movements of a lever that is linked to it.</summary>
    [Theory]
    [InlineData(WorldObjectType.Negate, "0110", "1001")]
    [InlineData(WorldObjectType.And, "0110", "0110")]
    [InlineData(WorldObjectType.ToggleBox, "01011001", "01100001")]
    [InlineData(WorldObjectType.ToggleBox, "01011001", "01111111", "once", true)]
    [InlineData(WorldObjectType.PulseBox, "111111111011", "110001100011", "intervalOn", 0.2f, "intervalOff", 0.3f)]
    [InlineData(WorldObjectType.TimeTrigger, "0100010000000000", "0000111100000000", "time", 0.2f, "duration", 0.4f)]
    [InlineData(WorldObjectType.TimeTrigger, "1000000", "0110000", "time", 0f, "duration", 0.2f)]
    [InlineData(WorldObjectType.CountingCube, "010101010", "000111111", "startingValue", 2, "reset", false)]
    // Repeating counters output the signal for one more frame.
    [InlineData(WorldObjectType.CountingCube, "0101010110101", "0001110000111", "startingValue", 2, "reset", true)]
    public void Gate_InputSignals_HasExpectedOutput(WorldObjectType type, string signals, string expected, params object[] settings)
    {
        var lever = world.Add(WorldObjectType.UseLever);
        // The settings arrive as a flat list of names and values, because attributes can't hold
        // tuples. Each name must be followed by its value.
        var gate = world.Add(type, [.. settings.Chunk(2).Select(pair => ((string)pair[0], pair[1]))]);
        var lamp = world.Add(WorldObjectType.PointLight);
        world.Link(lever, gate);
        world.Link(gate, lamp);
        // Toggle boxes react to a rising signal: 01011001 rises in frames 1, 3 and 7 and gives
        // 01100001. The pulse box is on for 2 frames and off for 3, and starts again when its
        // input returns. A time trigger needs one frame more than its time: a rise in frame 1 with
        // 0.2 seconds shows in frame 4 and lasts 4 frames, and the second rise in frame 5 changes
        // nothing.
        Assert.Equal(expected, world.Watch(lamp, signals.Length, frame => Pull(lever, signals[frame] == '1')));
    }

    [Fact]
    public void Gate_NoInputs_OutputsDefaultSignal()
    {
        Assert.Equal("1", WatchAfter(WorldObjectType.Negate));
        Assert.Equal("0", WatchAfter(WorldObjectType.And));
        Assert.Equal("1", WatchAfter(WorldObjectType.Battery));
        // Old trigger volumes output no signals, so gates don't wait for them.
        var (volume, gate, lamp) = (world.Add(WorldObjectType.TriggerBox), world.Add(WorldObjectType.And),
            world.Add(WorldObjectType.PointLight));
        // The volume is linked but gives no signal. If the gate counted it as an input that is
        // off, the lamp would stay dark.
        world.Link(volume, gate);
        world.Link(world.Add(WorldObjectType.Battery), gate);
        world.Link(gate, lamp);
        Assert.Equal("11", world.Watch(lamp, 2));

        string WatchAfter(WorldObjectType type)
        {
            var lamp = world.Add(WorldObjectType.PointLight);
            world.Link(world.Add(type), lamp);
            return world.Watch(lamp, 1);
        }
    }

    [Fact]
    public void Objects_LinkedInAnyOrder_ActAfterTheirInputs()
    {
        // Linked from the end to the start, and the direct link first. A signal and its opposite must never arrive in the same frame.
        var (lamp, gate) = (world.Add(WorldObjectType.PointLight), world.Add(WorldObjectType.And));
        var lever = world.Add(WorldObjectType.UseLever);
        world.Link(gate, lamp);
        world.Link(lever, gate);
        // Lets the manager run with the short circuit first, so that the links added below have to
        // change an order that is already in use.
        world.Logic.Update();
        var end = gate;
        // The number is odd, so the end of the chain gives the opposite of the lever. The length
        // also shows that ordering the objects copes with deep chains.
        for (int i = 0; i < 5001; i++)
        {
            var negate = world.Add(WorldObjectType.Negate);
            world.Link(negate, end);
            end = negate;
        }
        world.Link(lever, end);
        // The gate combines the lever with its opposite and so must stay off. If the chain lagged
        // by one frame, a 1 would appear when the lever moves.
        Assert.Equal("00000000", world.Watch(lamp, 8, frame => Pull(lever, frame % 2 == 1)));
        Assert.Empty(world.Failures);
    }

    [Fact]
    public void ButtonAndLever_LogicReset_ReturnToInitialState()
    {
        var button = world.Add(WorldObjectType.ShootableButton, ("duration", 0.3f));
        var lever = world.Add(WorldObjectType.UseLever, ("beginActivated", true));
        var (lamp, other) = (world.Add(WorldObjectType.PointLight), world.Add(WorldObjectType.PointLight));
        world.Link(button, lamp);
        world.Link(lever, other);
        // The button is pressed once, in frame 1, and not touched again. It releases itself after
        // 0.3 seconds, which shows as four frames with a signal.
        Assert.Equal("0111100", world.Watch(lamp, 7, frame => Pull(button, frame == 1, when: frame == 1)));
        Assert.Equal("1000", world.Watch(other, 4, frame => Pull(lever, false, when: frame == 1)));
        world.Logic.ResetChunk(lever.Id);
        // The press is undone by the reset before a frame has passed, so the lamp must not light
        // up in the two frames that Watch runs next.
        Pull(button, true);
        world.Logic.ResetChunk(button.Id);
        Assert.Equal("11", world.Watch(other, 2));
        Assert.False(lamp.InputState);
    }

    [Fact]
    public void RandomBox_NewSignal_UsesOneRandomLink()
    {
        var (lever, box) = (world.Add(WorldObjectType.UseLever), world.Add(WorldObjectType.RandomBox));
        QBWorldObject[] lamps = [.. Enumerable.Range(0, 3).Select(_ => world.Add(WorldObjectType.PointLight))];
        world.Link(lever, box);
        Array.ForEach(lamps, lamp => world.Link(box, lamp));
        Assert.Equal("000", Shown(false));
        var seen = new HashSet<string>();
        for (int i = 0; i < 30; i++)
        {
            string shown = Shown(true);
            // While the signal stays on, the box must keep its choice; a new one is made when the
            // signal returns.
            Assert.Equal(shown, Shown(true));
            seen.Add(shown);
            Assert.Equal("000", Shown(false));
        }
        // Sorted because the order of the draws is random. The list holds no text with two lamps
        // on and none without a lamp, and thirty draws must have reached each of the three.
        Assert.Equal(["001", "010", "100"], seen.Order());

        string Shown(bool isHot)
        {
            Pull(lever, isHot);
            world.Logic.Update();
            return string.Concat(lamps.Select(lamp => lamp.InputState ? '1' : '0'));
        }
    }

    [Fact]
    public void Links_AddedOrRemoved_RestartLinkedObjects()
    {
        var (lever, toggle, lamp) = (world.Add(WorldObjectType.UseLever), world.Add(WorldObjectType.ToggleBox),
            world.Add(WorldObjectType.PointLight));
        var other = world.Add(WorldObjectType.ToggleBox);
        world.Link(lever, toggle);
        var last = world.Link(toggle, lamp);
        Assert.Equal("011", world.Watch(lamp, 3, frame => Pull(lever, frame == 1)));
        // The new link doesn't touch the first toggle box, but both hang on the same lever. The
        // toggle box loses its state and the lamp goes out.
        world.Link(lever, other);
        Assert.Equal("0", world.Watch(lamp, 1));
        // Lights without a link are on.
        world.Unlink(last);
        Assert.Equal("11", world.Watch(lamp, 2));
    }

    [Fact]
    public void StoredLoop_LogicRuns_IsIgnoredAndReported()
    {
        var (first, second, lamp) = (world.Add(WorldObjectType.Negate), world.Add(WorldObjectType.Negate),
            world.Add(WorldObjectType.PointLight));
        world.Link(first, second);
        world.Link(second, first);
        world.Link(second, lamp);
        // The lamp hangs on the loop and gets no signal. Two frames run but one failure is
        // expected, so the loop mustn't be reported again in each frame.
        Assert.Equal("00", world.Watch(lamp, 2));
        Assert.Single(world.Failures);
    }

    /// <summary>The snapshot for a joining player can be taken between the delivery and the next frame.</summary>
    [Fact]
    public void Delivery_SavedBeforeNextFrame_StillOutputsSignal()
    {
        var place = world.Add(WorldObjectType.CollectTheItemDropOff);
        world.Logic.Update();
        ((DeliveryLogic)place.InputSignalReceiver!).Deliver();
        // Copied before the next update, while the delivery is still waiting in the run time data.
        // The copy must be deep, so that later changes in this world don't reach it.
        var values = HashtableFunctions.DeepCopyHashTable(place.RunTimeData);

        var joined = new LogicWorld();
        var (copy, lamp) = (joined.Add(WorldObjectType.CollectTheItemDropOff), joined.Add(WorldObjectType.PointLight));
        joined.Link(copy, lamp);
        joined.Logic.Update();
        // The object is taken out, given the saved values and added again, so that its logic
        // starts from them as it would for a joining player.
        joined.Logic.Remove(copy.Id);
        copy.RunTimeData = values;
        joined.Logic.Add(copy);
        Assert.Equal("10", joined.Watch(lamp, 2));
        // The signal lasts one frame, and afterwards the object has one entry fewer than the
        // snapshot. Otherwise the delivery would be repeated for the next player who joins.
        Assert.Equal(values.Count - 1, copy.RunTimeData.Count);
    }

    /// <summary>If no round ends for weeks, the time wraps around within a second.</summary>
    [Theory]
    [InlineData(5000, 0)]
    [InlineData(5300, 7)]
    [InlineData(int.MaxValue - 47, 4)]
    [InlineData(-96, 1)]
    public void FinishSecond_AnyTime_StopsAtFullSecond(int time, int left)
    {
        // Frames take 100 milliseconds, so 5300 needs 7 to reach 6000. int.MaxValue - 47 is
        // 2147483600 and needs 4 to reach 2147484000, which only fits when read as unsigned. From
        // -96 one frame leads past zero to 4, and that must end the run too.
        var logic = new LogicObjectManager(time, (failure, _) => throw failure);
        int frames = 0;
        // The upper limit makes the test fail at the first frame too many, instead of hanging if
        // the loop doesn't end.
        logic.Computed += () => Assert.InRange(++frames, 1, left);
        logic.FinishSecond();
        Assert.Equal(left, frames);
    }

    /// <summary>
    /// With when set to false the input isn't touched at all, which differs from releasing it. The
    /// object must be a lever or button, or the cast throws.
    /// </summary>
    static void Pull(QBWorldObject input, bool on, bool when = true)
    {
        if (when)
            ((PlayerInputLogic)input.InputSignalReceiver!).SetFiring(on);
    }
}
