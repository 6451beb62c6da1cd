/*
 * Checks how events in the world are written to bytes and read back. An event exposes its bytes as
 * Data, and RuntimeEvent.Create reads the type byte first and then what that type needs, so
 * several events can follow each other in one stream. Further tests cover the cell derived from an
 * explosion's position and the class chosen for each type byte.
 */
using System.Numerics;

namespace Pavuro.Model.Tests;

public class RuntimeEventTest
{
    static readonly IntVector cell = new(1, -2, 300);

    [Fact]
    public void SingleCubeEvent_Written_HasExpectedBytes()
    {
        // The type byte is followed by the 7 and three 16-bit coordinates, high byte first: -2 is
        // FF FE and 300 is 01 2C.
        Assert.Equal("01 07 00 01 FF FE 01 2C", Hex.Text(new SingleCubeFineGrainedEvent(cell, 7).Data));
        // Without the second argument the type becomes 2 and its byte is left out, so the event is
        // one byte shorter.
        var removal = new SingleCubeFineGrainedEvent(cell);
        Assert.Equal("02 00 01 FF FE 01 2C", Hex.Text(removal.Data));
        removal.OverrideRuntimeType(RuntimeEventType.FineGrainedSingleCubeRemovedAddedFineGrainedCube);
        Assert.Equal("05 00 01 FF FE 01 2C", Hex.Text(removal.Data));
    }

    [Fact]
    public void RuntimeEvents_InOneStream_AreReadInOrder()
    {
        RuntimeEvent[] events =
        [
            new ExplosionEvent(RuntimeEventType.Bazooka, new Vector3(-1.4f, 3.6f, -2.5f)),
            new SingleCubeFineGrainedEvent(cell, 7),
            new ExplosionEvent(RuntimeEventType.ImpulseGunImpact, new(1, 2, 3), new(0, 1, 0)),
        ];
        var stream = new BytePacker(events.SelectMany(e => e.Data).ToArray());
        foreach (var expected in events)
            Assert.Equal(expected.ToString(), RuntimeEvent.Create(stream)!.ToString());
        // Nothing may be left over: an event that read too few or too many bytes would shift the
        // ones after it.
        Assert.Equal(0, stream.Remaining);
        Assert.Equal(new IntVector(0, 5, -1), events[0].Position);
        // The hit is on the edge between two cells. The normal determines which cell was hit.
        Assert.Equal(new IntVector(2, 3, 4), events[2].Position);

        // Each cut from 0 to 6 bytes must throw instead of returning a half-read event.
        for (int length = 0; length < 7; length++)
            Assert.Throws<EndOfStreamException>(() => RuntimeEvent.Create(events[0].Data[..length]));
    }

    /// <summary>Players who joined after the explosion saw another crater.</summary>
    [Fact]
    public void ExplosionEvent_PositionHasRoundingErrors_IsInSameCell()
    {
        // Both z values lie at the edge -6.5, where a tiny difference could round to different
        // cells.
        var (client, server) = (new Vector3(-4, 21, -6.500001f), new Vector3(-4.000001f, 20.999998f, -6.5f));
        Assert.Equal(new ExplosionEvent(RuntimeEventType.Bazooka, client).Position,
            new ExplosionEvent(RuntimeEventType.Bazooka, server).Position);
    }

    [Fact]
    public void RuntimeEvent_EachType_CreatesMatchingEvent()
    {
        for (int type = 0; type < 256; type++)
        {
            // Seven zero bytes after the type are enough for any of the types to be read.
            var stream = new BytePacker([(byte)type, 0, 0, 0, 0, 0, 0, 0]);
            var read = RuntimeEvent.Create(stream);
            var kind = RuntimeEvent.GetRuntimeEventObjectType((RuntimeEventType)type);
            switch (type)
            {
                case 1 or 2 or 5:
                    Assert.IsType<SingleCubeFineGrainedEvent>(read);
                    Assert.Equal(RuntimeEventObjectType.SingleCube, kind);
                    break;
                case 3 or 4 or (>= 6 and <= 10) or 15 or 16:
                    Assert.True(Assert.IsType<ExplosionEvent>(read).ExplosionValuesStruct.Radius > 0);
                    Assert.Equal(RuntimeEventObjectType.Explosion, kind);
                    break;
                default:
                    Assert.Null(read);
                    // An unknown type yields null after only the type byte was consumed, so a
                    // reader can't skip the rest of that event.
                    Assert.Equal(1, stream.Position);
                    Assert.Equal(RuntimeEventObjectType.Undefined, kind);
                    break;
            }
        }
    }
}
