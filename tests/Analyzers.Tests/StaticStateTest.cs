/*
 * Checks which static members StaticStateAnalyzer takes for state that can change. Each case puts
 * its code into the class Thing, in a namespace below Pavuro.Client, next to helper types that can
 * or can't be changed.
 */
namespace Pavuro.Analyzers.Tests;

public class StaticStateTest
{
    /// <summary>
    /// A readonly field is reported too if its object can change: Counter has a public field, and
    /// Group hides a list inside. Collections count when they start empty, with a mere capacity or
    /// with a mere length.
    /// </summary>
    [Theory]
    [InlineData("static int count;")]
    [InlineData("static int Count { get; set; }")]
    [InlineData("public static int Count { get; private set; } = 3;")]
    [InlineData("static event Action Changed;")]
    [InlineData("static readonly List<int> found = [];")]
    [InlineData("static readonly Dictionary<int, int> found = new(100);")]
    [InlineData("static Queue<int> Found { get; } = new Queue<int>();")]
    [InlineData("static readonly int[] found = new int[8];")]
    [InlineData("static readonly Counter counter = new();")]
    [InlineData("static readonly Group group = new();")]
    public void StaticField_Mutable_IsReported(string member) => Assert.Single(Find(member));

    /// <summary>
    /// A collection filled at its declaration passes as a table, and the property of the record
    /// Place can't be set later. An event with its own accessors has no field behind it, and static
    /// on a nested class declares no state. OutlivesSessions exempts even a settable property.
    /// </summary>
    [Theory]
    [InlineData("const int Most = 3;")]
    [InlineData("static readonly int most = 3;")]
    [InlineData("static readonly Dictionary<int, string> names = new() { [1] = \"one\" };")]
    [InlineData("static readonly int[] steps = [1, 2];")]
    [InlineData("static readonly Place place = new(3);")]
    [InlineData("static int Count => 3;")]
    [InlineData("static event Action Changed { add { } remove { } }")]
    [InlineData("int count; static class Inner { public const int Size = 3; }")]
    [InlineData("[OutlivesSessions(\"Squares stay the same.\")] static readonly Dictionary<int, int> squares = [];")]
    [InlineData("[OutlivesSessions(\"The window stays.\")] static bool IsFull { get; set; }")]
    public void StaticField_TableOrExplained_IsAllowed(string member) => Assert.Empty(Find(member));

    static IEnumerable<string> Find(string member) => Analysis.Run(new StaticStateAnalyzer(), $$"""
        using System;
        using System.Collections.Generic;
        using Pavuro.Foundation;
        namespace Pavuro.Foundation { class OutlivesSessionsAttribute(string why) : Attribute { public string Why => why; } }
        namespace Pavuro.Client.World
        {
            class Counter { public int Count; }
            class Group { readonly List<int> shown = []; public int Count => shown.Count; }
            record Place(int X);
            class Thing { {{member}} }
        }
        """);
}
