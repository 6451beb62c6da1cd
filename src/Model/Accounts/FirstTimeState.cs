using System.Collections;
using System.Text;

namespace Pavuro.Model;

/// <summary>The first-time events that have occurred for a player, as a bit array.</summary>
public sealed class FirstTimeState
{
    /// <summary>Far above all events. Higher numbers are invalid.</summary>
    const int MaxLength = 4096;

    BitArray bitArray = new(0);

    /// <summary>Eight events per byte, the first in the lowest bit.</summary>
    public byte[] ByteArray
    {
        get
        {
            byte[] bytes = new byte[(bitArray.Length + 7) / 8];
            bitArray.CopyTo(bytes, 0);
            return bytes;
        }
        set => bitArray = new(value);
    }

    public bool HasFirstTimeEventOccured(FirstTimeEvent firstTimeEvent) =>
        firstTimeEvent == FirstTimeEvent.NoEvent
        || ((int)firstTimeEvent >= 0 && (int)firstTimeEvent < bitArray.Length && bitArray[(int)firstTimeEvent]);

    public void SetFirstTimeEvent(FirstTimeEvent firstTimeEvent) => OverrideFirstTimeEvent(firstTimeEvent, true);

    public void OverrideFirstTimeEvent(FirstTimeEvent firstTimeEvent, bool value)
    {
        int index = (int)firstTimeEvent;
        if (index is < 0 or >= MaxLength)
            throw new ArgumentOutOfRangeException(nameof(firstTimeEvent), firstTimeEvent, "Invalid first-time event.");
        if (index >= bitArray.Length)
            bitArray.Length = index + 1;
        bitArray[index] = value;
    }

    /// <summary>Sets all events to occurred or not occurred.</summary>
    public void Reset(bool value)
    {
        foreach (var firstTimeEvent in Enum.GetValues<FirstTimeEvent>())
            if (firstTimeEvent != FirstTimeEvent.NoEvent)
                OverrideFirstTimeEvent(firstTimeEvent, value);
    }

    /// <summary>One digit per event: 1 if it has occurred.</summary>
    public override string ToString()
    {
        var text = new StringBuilder(bitArray.Length);
        foreach (bool occurred in bitArray)
            text.Append(occurred ? '1' : '0');
        return text.ToString();
    }
}
