/*
 * Checks the first letter of names by putting members into a class and looking at what
 * NamingAnalyzer reports.
 */
namespace Pavuro.Analyzers.Tests;

public class NamingTest
{
    /// <summary>
    /// Constants need a capital, even inside a method; private fields, locals and parameters need a
    /// small letter.
    /// </summary>
    [Theory]
    [InlineData("const int most = 3;")]
    [InlineData("int Count;")]
    [InlineData("void Go() { const int most = 3; }")]
    [InlineData("void Go() { int Count = 3; }")]
    [InlineData("void Go(int Count) { }")]
    public void Name_WrongFirstLetter_IsReported(string member) => Assert.Single(Find(member));

    [Fact]
    public void Name_PublicFieldEnumMemberOrDiscard_MayHaveAnyFirstLetter() => Assert.Empty(Find("""
        const int Most = 3;
        int count;
        public int Shown;
        enum Colour { red, Green }
        record Place(int X, int y);
        void Go(int _, int count) { var (x, _) = (1, 2); this.count = x + count; }
        """));

    static IEnumerable<string> Find(string member) => Analysis.Run(new NamingAnalyzer(), $"class Thing {{ {member} }}");
}
