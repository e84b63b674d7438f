/*
 * Checks the story packages against their data files, so that a script cannot name a product or an
 * ending that the rules lack. For each zip it takes the rules from the JSON file of the same name,
 * reads the chapter paths from the manifest and parses those scripts. Products and Endings pull
 * the names out of the parsed commands, and whatever the rules do not hold is gathered for one
 * assertion at the end.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Velmora.Data.Resources;
using Velmora.Engine.Tests;
using Velmora.LocalServer.Stories;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Parsing;

namespace Velmora.Tests.LocalServer;

/// <summary>An option whose price is misspelt would be free, and an ending that nobody listed would be another one.</summary>
public sealed partial class StoryDataTests : EngineTest
{
    [Fact]
    public void Data_files_have_all_products_and_endings_that_the_scripts_name()
    {
        // Gaps are gathered over all packages, so one failing run shows each script with what it
        // lacks.
        List<string> missing = [];
        foreach (string package in Directory.GetFiles(StoryFiles.PackageFolder, "*.zip"))
        {
            string dataFile = Path.Combine(StoryFiles.PackageFolder, "..", $"{Path.GetFileNameWithoutExtension(package)}.json");
            StoryRules rules = Story.Open(package, dataFile).Rules;
            using var provider = new ZipResourceProvider(package);
            // LoadText is static and takes no package, so the provider must be set before the
            // manifest and scripts are read.
            ResourceProvider.Provider = provider;
            IEnumerable<string> scripts = XDocument.Parse(ResourceProvider.LoadText("manifest.xml")!)
                .Descendants("chapter").Select(chapter => chapter.Attribute("path")!.Value);
            foreach (string script in scripts)
            {
                List<ScenarioCommand> commands = ScriptParserV1.Parse(ResourceProvider.LoadText(script)!, script);
                // Except works on sets: a key used five times in one script is reported once for
                // that script.
                missing.AddRange(Products(commands).Except(rules.Products.Select(product => product.Key)).Select(key => $"{script}: product {key}"));
                missing.AddRange(Endings(commands).Except(rules.Endings.Select(ending => ending.Id)).Select(id => $"{script}: ending {id}"));
            }
        }

        Assert.Empty(missing);
    }

    /// <summary>
    /// Only choices and cryptograph hints are looked at. An empty key means that no product is
    /// named, so it is dropped rather than reported.
    /// </summary>
    private static IEnumerable<string> Products(List<ScenarioCommand> commands) => commands
        .SelectMany(command => command switch
        {
            ChoiceCommand choice => [choice.ProductKey],
            CryptographStartCommand cryptograph => cryptograph.Hints.Select(hint => hint.Key),
            _ => [],
        })
        .Where(key => key.Length > 0);

    private static IEnumerable<int> Endings(List<ScenarioCommand> commands) => commands
        .OfType<SetExpressionCommand>()
        .Select(command => Ending().Match(command.Expression))
        .Where(match => match.Success)
        .Select(match => int.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture));

    /// <summary>
    /// Takes a plain assignment of a number: "CFLG_ending = 3" gives 3. The anchors and the single
    /// equals sign keep out a comparison such as "CFLG_ending == 3" and a sum such as "CFLG_ending
    /// = 3 + x".
    /// </summary>
    [GeneratedRegex(@"^\W*CFLG_ending\s*=\s*(\d+)\W*$")]
    private static partial Regex Ending();
}
