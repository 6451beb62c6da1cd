/*
 * Feeds one statement at a time to DestroyedObjectAnalyzer and checks whether it reports anything.
 * Find places the statement in a method of a small component class, whose parameters are the names
 * the statements refer to.
 */
namespace Pavuro.Analyzers.Tests;

public class DestroyedObjectAnalyzerTest
{
    /// <summary>
    /// The test "lamp is Lamp" counts as a null check because the type is already known, so only
    /// null could make it false. The generic thing counts through its constraint to Component.
    /// </summary>
    [Theory]
    [InlineData("lamp?.Switch()")]
    [InlineData("lamp?.Other?.Switch()")]
    [InlineData("_ = lamp ?? other")]
    [InlineData("lamp ??= other")]
    [InlineData("_ = lamp is null")]
    [InlineData("_ = lamp is not null")]
    [InlineData("_ = lamp is { }")]
    [InlineData("_ = lamp is { IsOn: true }")]
    [InlineData("_ = lamp is Lamp")]
    [InlineData("_ = lamp is not Component { } found")]
    [InlineData("_ = lamp.OrNull() is { Other: not null }")]
    [InlineData("_ = lamp switch { null => 1, _ => 2 }")]
    [InlineData("_ = thing is null")]
    public void NullCheck_IgnoresDestroyedObjects_IsReported(string statement) => Assert.NotEmpty(Find(statement));

    /// <summary>
    /// OrNull may come before the check or around the whole expression, as in the fourth case. A
    /// test for a narrower type, a look at IsDestroyed and a plain string are left alone too.
    /// </summary>
    [Theory]
    [InlineData("_ = lamp == null || lamp != null && lamp.IsOn")]
    [InlineData("lamp.OrNull()?.Switch()")]
    [InlineData("_ = lamp.OrNull() ?? other")]
    [InlineData("_ = (lamp ?? other).OrNull()")]
    [InlineData("_ = lamp.OrNull() is { IsOn: true } found")]
    [InlineData("_ = Object.Get<Lamp>() is { } found")]
    [InlineData("Object.GetAbove<Lamp>()?.Switch()")]
    [InlineData("Object.Parent?.Get<Lamp>()?.Switch()")]
    [InlineData("_ = (lamp.OrNull() ?? Get<Lamp>()) is { }")]
    [InlineData("_ = lamp is { IsDestroyed: true }")]
    [InlineData("_ = component is Lamp found")]
    [InlineData("_ = text?.Length ?? 0")]
    public void NullCheck_RecognizesDestroyedObjects_IsAllowed(string statement) => Assert.Empty(Find(statement));

    static IEnumerable<string> Find(string statement) => Analysis.Run(new DestroyedObjectAnalyzer(), $$"""
        using Pavuro.Engine;
        class Lamp : Component
        {
            public bool IsOn;
            public Lamp Other { get; set; }
            public void Switch() { }
            void Test<T>(Lamp lamp, Lamp other, Component component, T thing, string text) where T : Component { {{statement}}; }
        }
        """);
}
