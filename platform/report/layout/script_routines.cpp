// What scripts may ask of the report beyond the properties of its objects.

#include "platform/report/layout/report_run.h"
#include "platform/report/layout/script_classes.h"
#include "platform/report/views/barcode_view.h"
#include "platform/report/views/text/text_view.h"
#include "platform/script/library.h"

namespace {

/// Steps of a script for a band that it shows, so that a loop of these ends in time.
constexpr qint64 ShownBandSteps = 1000;

// Scripts see components through TReportComponent, so a parameter declared as TfrxComponent
// accepts any of them. The real class is checked here, and a wrong one raises an error in place of
// a bad cast.
template <class T>
T& ComponentAs(TReportComponent& component) {
    if (T* wanted = dynamic_cast<T*>(&component))
        return *wanted;
    throw EConvertError("Invalid class typecast");
}

void AddEngineClass(TScriptLibrary& library) {
    // Between pages and outside the passes there is no current page; the empty rectangle then
    // makes the sizes 0.
    const auto inside = [](TReportRun& run) {
        return run.Pass().Page() ? run.Pass().Page()->Inside() : QRectF();
    };
    library.AddClass<TReportRun>("TfrxEngine")
        .Method("procedure ShowBand(Band: TfrxComponent)",
                [](TScriptCall& call, TReportRun& run, TReportComponent& band) {
                    call.Spend(ShownBandSteps);
                    run.Pass().ShowBand(ComponentAs<TReportBand>(band));
                })
        .Method("procedure NewPage",
                [](TReportRun& run) {
                    // Without a current page the call has no effect, nor on a page of endless
                    // height, which isn't broken into sheets by scripts.
                    if (run.Pass().Page() && !run.Pass().Page()->EndlessHeight)
                        run.Pass().Sheets().NewSheet();
                })
        .Method("procedure NewColumn", [](TReportRun& run) { run.Pass().Sheets().NewColumn(); })
        .Method("procedure StopReport", [](TReportRun& run) { run.Pass().Stop(); })
        .Method("procedure AddAnchor(Text: String)",
                [](TReportRun& run, const QString& text) {
                    // A text noted twice keeps its latest sheet. The anchors belong to the run and
                    // not to the pass, so in a double-pass report GetAnchorPage can find in the
                    // second pass an anchor that lies further on; in the first it still gives the
                    // default 1.
                    run.Anchors[text] = run.Data().Counters.Sheet;
                })
        .Method("function GetAnchorPage(Text: String): Integer",
                [](TReportRun& run, const QString& text) { return run.Anchors.value(text, 1); })
        .Property("FreeSpace: Extended",
                  [inside](TReportRun& run) {
                      TSheets& sheets = run.Pass().Sheets();
                      // Before a sheet is open nothing has been used up, so the whole inner height
                      // of the page counts as free.
                      return sheets.IsOpen() ? sheets.FreeSpace() : inside(run).height();
                  })
        .Property("PageHeight: Extended",
                  [inside](TReportRun& run) { return inside(run).height(); })
        .Property("PageWidth: Extended", [inside](TReportRun& run) { return inside(run).width(); })
        .Property("FinalPass: Boolean", &TReportRun::IsFinalPass)
        .Property("DoublePass: Boolean", [](TReportRun& run) { return run.Template().DoublePass; })
        .Property("TotalPages: Integer",
                  [](TReportRun& run) { return run.Data().Counters.TotalSheets; })
        .Property("CurColumn: Integer",
                  [](TReportRun& run) { return run.Pass().Sheets().ColumnNumber(); })
        .Property(
            "CurX: Extended", [](TReportRun& run) { return run.Pass().Sheets().Indent; },
            [](TReportRun& run, double x) { ReadPropertyValue(x, run.Pass().Sheets().Indent); })
        .Property(
            "CurY: Extended", [](TReportRun& run) { return run.Pass().Sheets().Y(); },
            [](TReportRun& run, double y) { run.Pass().Sheets().SetY(y); });
}

// Data sets are wrapped directly, without a component around them: the DataSet property hands back
// the object it was asked on. RecNo is one less than the set's own number, so record 1 reads as 0
// in scripts.
void AddDataSetClasses(TScriptLibrary& library, const TCurrentRun& run) {
    library.AddClass<TDataSet>("TfrxDataSet", "TDataSet")
        .Property("RecNo: Integer", [](TDataSet& rows) { return rows.RecNo() - 1; })
        .Property("UserName: String", [run](TDataSet& rows) { return run().Data().NameOf(&rows); })
        .Property("DataSet: TDataSet", [](TScriptCall& call) { return call.Arguments[0]; })
        .Method("function HasField(Name: String): Boolean",
                [](TDataSet& rows, const QString& name) { return rows.FindField(name) != nullptr; })
        .Method("function Value(Name: String): Variant",
                [](TDataSet& rows, const QString& name) { return rows.FieldByName(name).Value(); });
    // Adds a name without members; both names wrap the same C++ type, and data sets found by name
    // are handed out under this one.
    library.AddClass<TDataSet>("TfrxDBDataSet", "TfrxDataSet");

    const auto named = [run](const QString& name) {
        // DataSetOrEmpty returns a reference, so a script gets an object even for a name that
        // finds no data, not nil.
        return run().Data().Script().Keep(&run().Data().DataSetOrEmpty(name), "TfrxDBDataSet");
    };
    library.Class<TReportComponent>("TfrxReport")
        .Method("function GetDataSet(Name: String): TfrxDBDataSet",
                [named](TReportComponent&, const QString& name) { return named(name); });
    library.Class<TReportComponent>("TfrxComponent")
        .Property(
            "DataSet: TfrxDBDataSet",
            [named](TReportComponent& self) {
                // The link is stored as the data set's name, so reading it looks the name up in
                // the current run and assigning it in the setter below writes the name back.
                return named(self.Property("DataSetName").toString());
            },
            [run](TReportComponent& self, TDataSet* rows) {
                self.SetProperty("DataSetName", run().Data().NameOf(rows));
            });
}

// Offers the report's variables in two ways, as the routines Get and Set and as the default
// property of Report.Variables. Both end in Value and SetVariable of the same data, so a value set
// through one is seen by the other.
void AddVariableRoutines(TScriptLibrary& library, const TCurrentRun& run) {
    library.Add("function Get(Name: String): Variant",
                [run](const QString& name) { return run().Data().Value(name); });
    library.Add("procedure Set(Name: String; Value: Variant)",
                [run](const QString& name, const TScriptValue& value) {
                    run().Data().SetVariable(name, value);
                });
    const auto get = [](TReportData& data, const QString& name) { return data.Value(name); };
    const auto set = [](TReportData& data, const QString& name, const TScriptValue& value) {
        data.SetVariable(name, value);
    };
    library.AddClass<TReportData>("TfrxVariables")
        .Property("Variables[Name: String]: Variant; default", get, set);
    library.Class<TReportComponent>("TfrxReport")
        .Property("Variables: TfrxVariables", [run](TReportComponent&) { return &run().Data(); })
        .Property("Engine: TfrxEngine", [run](TReportComponent&) { return &run(); })
        .Property(
            "Terminated: Boolean", [run](TReportComponent&) { return run().Pass().IsStopped(); },
            [run](TReportComponent&, bool stops) {
                // Only true has an effect: assigning False doesn't resume a report that was
                // stopped.
                if (stops)
                    run().Pass().Stop();
            })
        .Method("function Calc(Expression: String): Variant",
                [run](TReportComponent&, const QString& expression) {
                    return run().Data().Evaluate(expression);
                });
}

// Called once without a prefix and once with one, so each aggregate has two names that do the
// same. The band that is current at the moment of the call goes along with the request, so the
// same expression may give another value elsewhere in the report.
void AddAggregateRoutines(TScriptLibrary& library, const QString& prefix, const TCurrentRun& run) {
    const auto value = [run](const TAggregateCall& call) {
        TReportData& data = run().Data();
        return data.Aggregates.Value(call, data.CurrentBand);
    };
    for (const TAggregateKind kind :
         {TAggregateKind::Sum, TAggregateKind::Avg, TAggregateKind::Min, TAggregateKind::Max}) {
        // The expression is declared Unevaluated, so its text arrives instead of its value: an
        // aggregate is taken over many rows, and one value computed at the call would be of no
        // use. Band and flags may be left out and are then nil and 0.
        library.Add(
            "function " + prefix + AggregateNames()[int(kind)] +
                "(Expression: Unevaluated; Band: TfrxComponent = nil; Flags: Integer = 0): Variant",
            [value, kind](const QString& expression, TReportComponent* band, int flags) {
                return value({kind, expression.trimmed(), band, flags});
            });
    }
    library.Add("function " + prefix +
                    "COUNT(Band: TfrxComponent = nil; Flags: Integer = 0): Variant",
                [value](TReportComponent* band, int flags) {
                    // Counting needs no expression, so an empty one takes its place in the call,
                    // and the band becomes the first parameter.
                    return value({TAggregateKind::Count, {}, band, flags});
                });
}

/// Lets a text show its values for a measurement, unless it does already.
template <class F>
double MeasureWithData(TReportView& view, TReportData& data, F measure) {
    // The measurement works on a copy, so that fetching data for it doesn't alter the view that is
    // still to be printed. A text that already has data keeps it, since fetching again could undo
    // what a script has changed; other views always fetch.
    const auto copy = CloneOf(view);
    const auto* text = dynamic_cast<const TTextView*>(&view);
    if (!text || !text->HasData())
        copy->GetData(data);
    return measure(*copy);
}

/// The objects that one holds, as a list.
struct THeldObjects {
    explicit THeldObjects(std::vector<TReportComponent*> objects) : Objects(std::move(objects)) {}
    // Plain pointers, not owned: the objects belong to the template, and the list must not be used
    // beyond their life.
    std::vector<TReportComponent*> Objects;
};

void AddTreeMembers(TScriptLibrary& library, const TCurrentRun& run) {
    using T = TReportComponent;
    library.AddClass<THeldObjects>("TfrxObjectList")
        .Property("Count: Integer", [](THeldObjects& list) { return list.Objects.size(); })
        .Property("Items[Index: Integer]: TfrxComponent; default",
                  [run](THeldObjects& list, int index) {
                      // Valid indexes run from 0 to Count - 1: with three objects, 2 is the last
                      // and 3 raises. The negative test comes first because the cast to size_t
                      // would turn -1 into a huge number.
                      if (index < 0 || size_t(index) >= list.Objects.size())
                          throw Exception(QString("List index out of bounds (%1)").arg(index));
                      return run().Data().HandleOf(list.Objects[size_t(index)]);
                  });
    library.Class<T>("TfrxComponent")
        .Property("Objects: TfrxObjectList",
                  [](TScriptCall& call, T& self) {
                      // The list is made from the component's objects when the script asks for it.
                      // The names "Objects" and "AllObjects" keep the two lists of one component
                      // apart.
                      return call.Part<THeldObjects>("Objects", self.Own<T>());
                  })
        .Property("AllObjects: TfrxObjectList",
                  [](TScriptCall& call, T& self) {
                      return call.Part<THeldObjects>("AllObjects", self.All());
                  })
        .Property("Parent: TfrxComponent", [run](T& self) {
            // Components hold their children but no link upwards, so the parent is found by
            // searching the template for the one whose Children include this object. The template
            // itself has none and gives nil; an object found in no other's Children is taken to
            // belong to the template. Each read walks all objects, which adds up in a script's
            // loop.
            T* parent = &self == &run().Template() ? nullptr : &run().Template();
            for (T* other : run().Template().All()) {
                if (std::ranges::count(other->Children, &self, &std::unique_ptr<T>::get) > 0)
                    parent = other;
            }
            return run().Data().HandleOf(parent);
        });
}

void AddComponentMethods(TScriptLibrary& library, const TCurrentRun& run) {
    using T = TReportComponent;
    library.Class<T>("TfrxComponent")
        .Method("function FindObject(Name: String): TfrxComponent",
                [run](T& self, const QString& name) {
                    return run().Data().HandleOf(self.FindObject(name));
                })
        .Method("procedure SetBounds(Left, Top, Width, Height: Extended)",
                [](T& self, double left, double top, double width, double height) {
                    // The four values go straight into the fields, in the order left, top, width,
                    // height, without passing through SetProperty.
                    ReadPropertyValue(left, self.Left);
                    ReadPropertyValue(top, self.Top);
                    ReadPropertyValue(width, self.Width);
                    ReadPropertyValue(height, self.Height);
                });
    library.Class<T>("TfrxView").Method("function CalcHeight: Extended", [run](T& self) {
        // The height is that of the text or picture with its data filled in, not of the bare
        // template object. A component that isn't a view raises a typecast error.
        return MeasureWithData(ComponentAs<TReportView>(self), run().Data(),
                               [](TReportView& view) { return view.CalcHeight(); });
    });
    library.Class<T>("TfrxCustomMemoView")
        .Property("Value: Variant", [](T& self) { return ComponentAs<TTextView>(self).Value(); })
        .Method("function CalcWidth: Extended", [run](T& self) {
            // The measuring function receives the copy as a plain view, so it is cast back to a
            // text, which a clone of a text still is.
            return MeasureWithData(
                ComponentAs<TTextView>(self), run().Data(),
                [](TReportView& view) { return ComponentAs<TTextView>(view).CalcWidth(); });
        });
    library.Class<T>("TfrxPictureView")
        .Method("procedure LoadFromFile(FileName: String)", [run](T& self, const QString& name) {
            // A shortcut on the view for what LoadFromFile does on its Picture part: both end in
            // "Picture.Data".
            self.SetProperty("Picture.Data", run().Data().ReadFile(name));
        });
    library.Class<T>("TfrxDialogControl").Method("procedure SetFocus", [](T&) {});
    library.Class<T>("TfrxDialogPage").Method("function ShowModal: Integer", [run](T& self) {
        // The result is 1 for an accepted dialog and 2 for a refused one, and a host without a
        // dialog handler gives 1. Here a refusal is merely reported to the script, whereas
        // refusing a dialog that the report shows by itself ends the preparation.
        constexpr int Accepted = 1, Cancelled = 2;
        return run().ShowDialog(ComponentAs<TDialogPage>(self)) ? Accepted : Cancelled;
    });
}

} // namespace

// Adds the constants first, then the classes and routines. The engine and data set classes precede
// the variable routines, whose Engine property names TfrxEngine as its type.
void AddReportRoutines(TScriptLibrary& library, const TCurrentRun& run) {
    // Lengths in report units, to be multiplied in scripts: an inch is 96 units, so 2 * fr1in
    // gives 192 and 5 * fr01in gives 48.
    static constexpr std::pair<const char*, double> Units[] = {
        {"fr01cm", ReportUnitsPerMm}, {"fr1cm", ReportUnitsPerCm}, {"fr01in", 9.6}, {"fr1in", 96}};
    for (const auto& [name, value] : Units)
        library.AddConstant(name, value);
    static constexpr std::pair<const char*, int> Numbers[] = {{"ftLeft", TReportFrame::Left},
                                                              {"ftRight", TReportFrame::Right},
                                                              {"ftTop", TReportFrame::Top},
                                                              {"ftBottom", TReportFrame::Bottom},
                                                              {"vsPreview", InPreview},
                                                              {"vsExport", InExport},
                                                              {"vsPrint", InPrint},
                                                              {"clTransparent", NoReportColour},
                                                              {"poPortrait", 0},
                                                              {"poLandscape", 1}};
    for (const auto& [name, value] : Numbers)
        library.AddConstant(name, value);
    // A barcode type is a constant whose value is its own name, so a script can write it without
    // quotes and the property still receives text.
    for (const QString& name : BarcodeTypeNames())
        library.AddConstant(name, name);
    AddEngineClass(library);
    AddDataSetClasses(library, run);
    AddVariableRoutines(library, run);
    AddAggregateRoutines(library, {}, run);
    AddAggregateRoutines(library, AggregatePrefix, run);
    AddTreeMembers(library, run);
    AddComponentMethods(library, run);
}
