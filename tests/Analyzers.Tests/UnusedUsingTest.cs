/*
 * Checks that a using is reported exactly when nothing from its namespace is used, where
 * documentation references, shortened attribute names and extension members count as use.
 */
namespace Pavuro.Analyzers.Tests;

public class UnusedUsingTest
{
    /// <summary>
    /// A name in an ordinary comment is no use. The line break after the member ends that comment,
    /// so the closing brace still compiles.
    /// </summary>
    [Theory]
    [InlineData("Figure figure;", false)]
    [InlineData("/// <summary>Like a <see cref=\"Figure\"/>.</summary>\nint a;", false)]
    [InlineData("[Marked] int a;", false)]
    [InlineData("int a = \"\".Steps();", false)]
    [InlineData("int a = \"\".Size;", false)]
    [InlineData("int a; // Figure", true)]
    public void Using_NoNameFromNamespace_IsReported(string member, bool isUnneeded) =>
        Assert.Equal(isUnneeded, Analysis.Run(new UnusedUsingAnalyzer(), """
        namespace Away
        {
            class Figure;
            class MarkedAttribute : System.Attribute;
            static class Extensions
            {
                public static int Steps(this string text) => 1;
                extension(string text) { public int Size => 2; }
            }
        }
        """, $"using Away; class User {{ {member}\n }}").Any());
}
