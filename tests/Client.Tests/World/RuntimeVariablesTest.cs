/*
 * Checks how variables registered on an object's runtime data decide what to send, and that
 * callers and stored values don't share data. Each test registers variables on one hovercraft,
 * changes them and looks at what Send returns, where null means that nothing is due. Time passes
 * only through Pass, which runs the global frame loop, so Dispose clears the scenes for the next
 * test.
 */
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.World;

/// <summary>Which changes of an object's runtime values are sent, and when.</summary>
public sealed class RuntimeVariablesTest : IDisposable
{
    /// <summary>
    /// Has saved values for "health" and "items" but none for "shield", which one test relies on.
    /// </summary>
    readonly QBGroup wo = new(Records.Of(1, type: WorldObjectType.HoverCraft,
        runtimeData: new() { ["health"] = 5f, ["items"] = new DataDictionary { ["a"] = 1 } }), Records.Nobody);

    QBRuntimeDataVariables Variables => wo.RuntimeDataVariables;

    public void Dispose() => Scenes.Clear();

    [Fact]
    public void Send_ValueChanged_WaitsForIntervalOfVariable()
    {
        var health = Variables.New<float>("health", 0.2f, writeThrough: false);
        Assert.Null(Variables.Send(immediateSend: false));
        health.Value = 6;
        Assert.Equal(6f, Variables.Send(immediateSend: false)!["health"]);

        // Changed back before the interval has passed, so nothing is sent.
        health.Value = 7;
        Assert.Null(Variables.Send(immediateSend: false));
        health.Value = 6;
        Pass(0.3f);
        Assert.Null(Variables.Send(immediateSend: false));

        health.Value = 8;
        // 0.3 seconds have passed since 6 was sent, more than the interval of 0.2, so the change
        // goes out at once.
        Assert.Equal(8f, Variables.Send(immediateSend: false)!["health"]);
        health.Value = 9;
        Pass(0.1f);
        Assert.Null(Variables.Send(immediateSend: false));
        Assert.Equal(9f, Variables.Send(immediateSend: true)!["health"]);
    }

    [Fact]
    public void DictionaryVariable_ContentModified_ChangesOnlyWhenReassigned()
    {
        var items = Variables.New("items", 0, writeThrough: false);
        int heard = 0;
        items.OnChange += _ => heard++;
        var taken = (DataDictionary)items.Value!;
        taken["a"] = 2;
        Assert.Equal(1, ((DataDictionary)items.Value!)["a"]);
        Assert.Null(Variables.Send(immediateSend: false));

        // The content equals the saved one again, yet assigning it still counts as one change and
        // is sent.
        taken["a"] = 1;
        items.Value = taken;
        taken["a"] = 3;
        Assert.Equal(1, ((DataDictionary)Variables.Send(immediateSend: false)!["items"]!)["a"]);
        Assert.Equal(1, heard);
    }

    [Fact]
    public void Value_StoredByCaller_IsNotChangedLater()
    {
        QBRuntimeDataVariable health = Variables.New<float>("health", 0, writeThrough: false);
        health.Set(100f);
        object? kept = health.Value;
        // Sets 90, 80, 70 and 60, while the object read before must still hold 100.
        for (float value = 90; value > 50; value -= 10)
            health.Set(value);
        Assert.Equal((100f, 60f), (kept, health.Value));
    }

    [Fact]
    public void RuntimeDataUpdate_ValueFromOwner_IsAppliedAndCopied()
    {
        var shield = Variables.NewClampedFloat("shield", 0, writeThrough: false, 0, 100);
        // The saved object was created before this value existed.
        Assert.Equal(0, shield.Value);
        shield.Value = 150;
        Assert.Equal(100, shield.Value);
        wo.RuntimeDataUpdate(new() { ["shield"] = 40f, ["unknown"] = 1 });
        Assert.Equal((40f, 40f), (shield.Value, wo.RunTimeData["shield"]));
        Assert.Equal(40f, ((DataDictionary)wo.DeepCopyWorldObjectDataParameters()[(byte)WorldObjectDataParameters.RuntimeData]!)["shield"]);
    }

    static void Pass(float seconds)
    {
        // Steps of 0.05 let the loop see time pass as in play. Rounding may cost one more frame.
        for (; seconds > 0; seconds -= 0.05f)
            Loop.Frame(0.05f);
    }
}
