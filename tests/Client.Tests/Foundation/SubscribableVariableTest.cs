/*
 * Pins down how SubscribableVariable notifies, compares and allocates, with separate variables in
 * each test. Assigning ValueSet stores the value first and then calls the OnChange subscribers in
 * the order they were added, even if the value is the same as before. The operators compare exact
 * values, with NaN equal to NaN, while Equals(object) also demands the same type.
 */
using System.Numerics;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

public class SubscribableVariableTest
{
    [Fact]
    public void Variable_SubscribersChangeDuringNotification_NotifiesPreviousOnes()
    {
        var variable = new SubscribableVariable<int>(5);
        var calls = new List<string>();
        void Once(int value)
        {
            calls.Add($"once {value}");
            // Unsubscribes in the middle of a notification; both Always calls still have to follow
            // in that round.
            variable.OnChange -= Once;
        }
        void Always(int value) => calls.Add($"always {value}");
        variable.OnChange += Once;
        variable.OnChange += Always;
        variable.OnChange += Always;

        variable.ValueSet = 5;
        // Removes one of the two Always subscriptions, so 5 is reported twice by it and 6 once.
        variable.OnChange -= Always;
        variable.ValueSet = 6;

        Assert.Equal(["once 5", "always 5", "always 5", "always 6"], calls);
    }

    [Fact]
    public void Variable_SubscriberThrows_KeepsNewValue()
    {
        var variable = new SubscribableVariable<int>(1);
        bool reached = false;
        variable.OnChange += _ => throw new InvalidOperationException();
        variable.OnChange += _ => reached = true;

        // The exception reaches the code that assigns, and the subscribers after the throwing one
        // are skipped.
        Assert.Throws<InvalidOperationException>(() => variable.ValueSet = 2);
        Assert.Equal(2, variable.Value);
        Assert.False(reached);
    }

    [Fact]
    public void Variable_SimilarOrNaNValues_AreComparedExactly()
    {
        Assert.True(new SubscribableVariable<float>(float.NaN) == new SubscribableVariable<float>(float.NaN));
        Assert.True(float.NaN == new SubscribableVariable<float>(float.NaN));
        Assert.True(new SubscribableVariable<Vector3>(new(1, 2, float.NaN)) == new Vector3(1, 2, float.NaN));
        // Floats near 3 lie about 0.00000024 apart, so this value is a different float that a
        // comparison with tolerance would accept.
        Assert.True(new SubscribableVariable<Vector3>(new(1, 2, 3)) != new Vector3(1, 2, 3.0000005f));
        Assert.True(new SubscribableVariable<Quaternion>(Quaternion.Identity) == Quaternion.Identity);
    }

    [Fact]
    public void Variable_OtherType_IsEqualOnlyByValue()
    {
        var settable = new SubscribableVariable<int>(5);
        var plain = new SubscribableVariableBase<int>(5);
        Assert.True(settable == plain);
        Assert.False(settable.Equals((object)plain));
        Assert.True(settable.Equals((object)new SubscribableVariable<int>(5)));
        Assert.False(settable.Equals((object?)null));
    }

    [Fact]
    public void Variable_Set_AllocatesNothing()
    {
        var variable = new SubscribableVariable<float>(0);
        float sum = 0;
        variable.OnChange += value => sum += value;
        // The first assignment stays outside the measurement, so that one-time costs such as
        // compiling the methods don't count.
        variable.ValueSet = 1;
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
            variable.ValueSet = i;
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }
}
