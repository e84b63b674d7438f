/*
 * Checks which player names are accepted and how times become Unix seconds, each from a table of
 * single cases.
 */
using Velmora.Core.Util.Texts;

namespace Velmora.Tests.Core.Util;

public sealed class TextValidationTests
{
    /// <summary>
    /// The limit is 10: Marguerite has exactly ten letters and passes, Marguerites has eleven.
    /// </summary>
    [Theory]
    [InlineData("", false)]
    [InlineData(" \u3000", false)] // blanks of both widths
    [InlineData("Marguerite", true)]
    [InlineData("Marguerites", false)]
    [InlineData("Ωё あ한", true)]
    [InlineData("é, né!", true)]
    [InlineData("a\u263A", false)] // smiling face
    [InlineData("a\u2122", false)] // trade mark
    [InlineData("a\U0001F600", false)] // emoji
    [InlineData("a\u0860", false)] // outside the known blocks
    [InlineData("a\uFFFD", false)]
    public void Names_hold_letters_of_the_known_scripts(string name, bool isValid) =>
        Assert.Equal(isValid, TextValidation.IsValidName(name, 10));

    /// <summary>
    /// Fractions are rounded down, not towards zero: 1.9 gives 1, but half a second before the
    /// epoch gives -1. The offset of nine hours is taken off before the count.
    /// </summary>
    [Theory]
    [InlineData("1970-01-01T00:00:01.9Z", 1)]
    [InlineData("1969-12-31T23:59:59.5Z", -1)]
    [InlineData("2026-01-02T03:04:05+09:00", 1767290645)]
    public void Times_are_whole_seconds_since_1970(string time, double seconds) =>
        Assert.Equal(seconds, DateTimeUtility.ToUnixSeconds(DateTimeOffset.Parse(time).UtcDateTime));
}
